/*
 * Builds the descriptions of channels to join, each a name and a type. Names are taken from a
 * field of one or many records, and the builder chosen by the caller sets the type.
 */
import type { ChannelConnector } from '@/store';
import { get, noe } from '@/utils';

type ConnectorBuilder = (name: string) => ChannelConnector;

export const buildPatientChannelConnector: ConnectorBuilder = (channel) => ({ channel, channelType: 'user' });
export const buildPracticeChannelConnector: ConnectorBuilder = (channel) => ({
  channel,
  channelType: 'practice',
});

/** A connector for each channel that the records name in the field, each channel once. */
export function buildNotificationChannelConnectors<T extends object>(
  field: string | undefined,
  builder: ConnectorBuilder | undefined,
  records: T | readonly (T | null | undefined)[] | null | undefined,
  transform?: (value: string) => string,
): ChannelConnector[] {
  if (!field || !builder) return [];
  const values = [records].flat().map((record) => get<string>(record, field));
  // Transformed before duplicates are removed, so values that lead to the same name give one
  // connector.
  const names = values.flatMap((value) => (noe(value) ? [] : transform ? transform(value!) : value!));
  return [...new Set(names)].map(builder);
}
