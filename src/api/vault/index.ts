export * from './document-codec';
export * from './health-documents';
export * from './merge-health-document';
export { createFileForm, type UploadFile } from './vault-engine';
