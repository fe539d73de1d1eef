import { createHmac } from 'node:crypto';
import { type OpenCall, open, type Routes } from '../core/calls';
import { record, required } from '../core/input';
import { forbidden, invalid, missing, Refusal } from '../core/refusals';
import type { Fields } from '../core/tables';
import type { User } from '../records';
import { seesPrivately, seesVisit, worksAt } from '../rights';
import type { World } from '../world';
import { decodeDocument, encodeDocument } from './codec';
import type { Blob } from './vault';

/** Whose access token the request carries: the token alone, without a user name. */
function owner({ world, request }: OpenCall): User {
  const [, encoded = ''] = /^Basic (.+)$/.exec(request.header('authorization') ?? '') ?? [];
  const token = Buffer.from(encoded, 'base64').toString();
  const account = world.accounts.all().find(({ vault_access_token }) => vault_access_token === token);
  const user = world.users.get(account?.id);
  if (!user) throw new Refusal(401, 'The vault does not know this access token.');
  return user;
}

/** A vault belongs to a person or to a visit's chat; who shares a visit reads what was shared in it. */
function assertReaches(world: World, user: User, vault: string, item?: string): void {
  const person = world.users.find(({ vault_vault_id }) => vault_vault_id === vault);
  if (person && seesPrivately(user, person)) return;
  const chat = world.chatSessions.find(({ vault_id }) => vault_id === vault);
  const visits = chat
    ? world.visits.pick([chat.chat_sessionable_id])
    : world.visits.where(
        ({ vault_id, attachments }) =>
          vault_id === vault && (!item || attachments.some(({ blob_id }) => blob_id === item)),
      );
  if (!visits.some((visit) => seesVisit(world, user, visit, 'call'))) throw forbidden();
}

/** The vault and the item that the path names, if the person may have them. */
function reach(call: OpenCall): { vault: string; id: string } {
  const { vault = '', id = '' } = call.params;
  assertReaches(call.world, owner(call), vault, id);
  return { vault, id };
}

function isOnlyInvited(call: OpenCall): boolean {
  const user = owner(call);
  const visit = call.world.visits.find(({ health_doc_id }) => health_doc_id === call.params['id']);
  return user.role === 'attendee' && visit !== undefined && seesVisit(call.world, user, visit);
}

/** A signed chart is the practice's record: only its staff write to it, to add addenda and cosign. */
function assertMayWrite(call: OpenCall, documentID: string): void {
  const visit = call.world.visits.find(({ health_doc_id }) => health_doc_id === documentID);
  if (visit?.['signed_at'] && !worksAt(owner(call), visit.practice_id)) throw forbidden();
}

/** A link that works without a sign-in, signed with its maker's secret key. */
function download({ world, data }: OpenCall): Response {
  const { access_key, request, signature, expiration } = required(
    data,
    'access_key',
    'request',
    'signature',
    'expiration',
  );
  const account = world.accounts.all().find(({ vault_access_key }) => vault_access_key === access_key);
  const user = world.users.get(account?.id);
  const expected = createHmac('sha256', account?.vault_secret_key ?? '')
    .update(expiration)
    .digest();
  const isSigned = expected.equals(Buffer.from(signature, 'base64url'));
  if (!user || !isSigned || !(Date.parse(expiration) > Date.now())) throw forbidden('This link has expired.');
  const { vault_id, blob_id } = required(readRequest(request), 'vault_id', 'blob_id');
  assertReaches(world, user, vault_id, blob_id);
  return sendFile(world.vault.file(vault_id, blob_id));
}

function readRequest(encoded: string): Fields {
  try {
    return record(JSON.parse(String(Buffer.from(encoded, 'base64'))));
  } catch {
    throw invalid('The link could not be read.');
  }
}

function decode(data: Fields): Fields {
  try {
    return decodeDocument(required(data, 'document').document);
  } catch {
    throw invalid('The document could not be read.');
  }
}

export const vaultRoutes: Routes = {
  'GET vault /vaults/:vault/documents/:id': open((call) => {
    // The application reads the document of every visit it opens; to who was only invited it is empty.
    if (isOnlyInvited(call)) return { document: encodeDocument({}) };
    const { vault, id } = reach(call);
    const document = call.world.vault.read(vault, id);
    if (!document) throw missing('This document');
    return { document: encodeDocument(document) };
  }),
  'POST vault /vaults/:vault/documents': open((call) => {
    const { vault } = reach(call);
    return { document_id: call.world.vault.add(vault, decode(call.data)) };
  }),
  'PATCH vault /vaults/:vault/documents/:id': open((call) => {
    const { vault, id } = reach(call);
    if (!call.world.vault.read(vault, id)) throw missing('This document');
    assertMayWrite(call, id);
    call.world.vault.write(vault, id, decode(call.data));
    return { result: 'success', document_id: id };
  }),
  'POST vault /vaults/:vault/blobs': open(async (call) => {
    const { vault } = reach(call);
    const file = (await call.request.parseBody().catch(() => ({}) as Fields))['file'];
    if (!(file instanceof File)) throw invalid('There is no file in the request.');
    const bytes = new Uint8Array(await file.arrayBuffer());
    const type = file.type || 'application/octet-stream';
    const id = call.world.vault.keep(vault, { filename: file.name, type, bytes });
    return { blob: { blob_id: id, blob_filename: file.name } };
  }),
  'GET vault /vaults/:vault/blobs/:id': open((call) => {
    const { vault, id } = reach(call);
    return sendFile(call.world.vault.file(vault, id));
  }),
  'GET vault /download/': open(download),
};

const SHOWN = /^(image\/(png|jpeg|gif|webp|bmp)|application\/pdf)$/;

/** Pictures and documents open in a browser window; anything else is saved, never run as a page of this origin. */
export function sendFile(file: Blob | undefined): Response {
  if (!file) throw missing('This file');
  const name = encodeURIComponent(file.filename);
  return new Response(file.bytes, {
    headers: {
      'content-type': file.type,
      'content-disposition': `${SHOWN.test(file.type) ? 'inline' : 'attachment'}; filename*=UTF-8''${name}`,
      'x-content-type-options': 'nosniff',
    },
  });
}
