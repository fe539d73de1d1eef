// A visit's text chat.

export { ChatPanel } from './chat-panel/chat-panel';
export { TextChat } from './text-chat/text-chat';
export { TextChatPreview } from './text-chat-preview/text-chat-preview';
