import { commands, type WebUIHost, type WebUIReply, type WebUIRequest } from './commands';

interface Message {
  id?: number | string;
  data?: WebUIRequest;
}

function parse(text: string): Message {
  try {
    return JSON.parse(text || '{}') ?? {};
  } catch {
    return {};
  }
}

/**
 * Does what a page of the web UI asks for and replies under the request's id. A message that is no request,
 * and an unknown or failed command, get no reply. Answers the name of the command that was carried out.
 */
export async function answerRequest(
  text: string,
  host: WebUIHost,
  reply: (message: WebUIReply & { id: number | string }) => void,
): Promise<string | undefined> {
  const { id, data } = parse(text);
  if (!id || !data || !Object.hasOwn(commands, data.command)) return undefined;
  try {
    const answer = await commands[data.command]!(data, host);
    if (answer) reply({ id, ...answer });
    return data.command;
  } catch (error) {
    console.log(`The web UI's request "${data.command}" failed:`, error);
    return undefined;
  }
}
