export * from './document-codec';
export * from './health-documents';
export * from './merge-health-document';
