/*
 * Draws the current visit's chat and keeps its place and its read mark up to date. The parent
 * class resolves the state from the store and loads the messages; the handlers here answer changes
 * in that state by scrolling, clearing text that turned out to be sent, and running
 * updateLastReadAt. That action tells the server first and then writes the lower unread count to
 * the store, from where it returns as new state. Sending goes through sendMessage, and while it
 * waits on "data" the button is blocked but the field is not.
 */
import moment from 'moment';
import type { ReactNode } from 'react';
import { Button, Icon, KEEPS_FOCUS, List, LoadingSpinner, TextField, VisibilityChange } from '@/app/kit';
import { UserAvatar } from '@/app/people';
import { componentFactory, type Handler, type StyleValue, Text, View } from '@/framework';
import { appState } from '@/platform';
import { type ChatMessage, isHistoricalVisit, isVisitImpending, isVisitScheduled } from '@/store';
import { ChatSending } from './chat-sending';
import { textChatStyles } from './text-chat-styles';
import { VisitChat } from './visit-chat';

/**
 * With viewOnly there is no input bar and no notice for a visit that has yet to begin, but a chat
 * that went unused is reported as such.
 */
export interface TextChatProps {
  viewOnly?: boolean;
  messagesContainerStyle?: StyleValue;
  onTextFieldFocus?: Handler;
  onTextFieldBlur?: Handler;
}

/**
 * The row styles set no height, so a message that wraps over several lines can be taller than
 * this.
 */
const ROW_HEIGHT = 100;

/** The current visit's messages, who is typing, and a field to write in. */
export const TextChat = componentFactory(
  'TextChat',
  ({ Parent }) =>
    class TextChat extends Parent<TextChatProps> {
      static override styleSheet = textChatStyles;

      /** The list has been taken to its end once. */
      _initialScroll = false;

      /**
       * The handlers below ignore changes before mounting, so messages that are already in the
       * store need this first scroll.
       */
      override componentMounted() {
        super.componentMounted();
        this.scrollToBottom();
      }

      /**
       * Comparing lengths is enough to see an addition: going from 3 to 4 messages runs the steps
       * below, while a new array of the same length does not.
       */
      onStateUpdated_messages(
        messages: readonly ChatMessage[],
        previous: readonly ChatMessage[] | undefined,
      ) {
        // Messages are never changed, only added.
        if (!this.isMounted() || messages.length === previous?.length) return;
        // A message whose sending seemed to fail may be among the new ones. Its text then has to
        // leave the field, or the person would send it twice.
        this.dropSentMessage();
        this.scrollToBottom();
        void this.runNamedAction('updateLastReadAt');
      }

      /**
       * Loaded messages reach the store before isLoaded turns true, so the call made for them in
       * the handler above gives up on a first load. This one follows once the load is known to
       * have worked.
       */
      onStateUpdated_isLoaded(isLoaded: boolean | undefined) {
        if (this.isMounted() && isLoaded) void this.runNamedAction('updateLastReadAt');
      }

      /**
       * A typing notice is drawn below the last message and would otherwise appear out of sight.
       */
      onStateUpdated_chatRecords() {
        if (this.isMounted() && this.state.chatRecords.some(({ isTyping }) => isTyping))
          this.scrollToBottom();
      }

      /** Shows the latest messages, unless the person has scrolled back to read earlier ones. */
      scrollToBottom() {
        // Asked for at each use: a spinner or notice may stand in the list's place now, and the
        // list may be there when the delayed scroll runs.
        const getList = () => this.getReference<List>('list');
        // Before the first scroll the list is at its top, which says nothing about the person, so
        // the position counts only afterwards. A missing list gives undefined, not false, and does
        // not stop the scroll.
        if (this._initialScroll && getList()?.isAtBottom() === false) return;
        const scroll = () => {
          // Scrolling an empty list does not count as the first time, so the messages that follow
          // are still scrolled to.
          this._initialScroll = this.state.messages.length > 0;
          getList()?.scrollToBottom();
        };
        // The scroll runs 10 ms later and reads the messages and the list as they are then.
        this.delay(scroll, 10, 'scrollToBottom');
      }

      /** Marks the messages as read when the person comes back to the application with the chat open. */
      override onAppVisibilityChange(visible: boolean) {
        // Messages that came while the application was in the background were left unread by the
        // action, so it is run again here. With nothing unread no request is made.
        if (visible && this.state.unread > 0) void this.runNamedAction('updateLastReadAt');
      }

      async updateLastReadAtAction(): Promise<void> {
        // Taken before the request, because unread must stay the number that was on screen when
        // the server was told.
        const { visit, chatSessionID, chatRecord, isLoaded, unread } = this.state;
        // Nothing counts as read that was not on screen.
        if (!visit || !chatSessionID || !isLoaded || appState.getState() === 'background') return;
        try {
          await this.rarezeAPI('updateChatLastReadAt', { chatSessionID });
        } catch (error) {
          console.warn('Error updating last_read_at for chat', error);
          // The store is left alone, so the messages stay unread and the next new message or
          // return to the application tries again.
          return;
        }
        // Read from the store and not from this.state, as the chat may have been closed during the
        // request.
        const present = this.getStore(({ state, selectors }) => selectors.getVisit(state, visit.id));
        // More messages may have come meanwhile, after the chat was closed.
        const left = Math.max(0, (present?.chat_unread_message_count ?? 0) - unread);
        // Without a record for the signed-in account just the visit's count is written.
        await this.storeForVisit(visit, {
          chat_records: chatRecord ? [{ id: chatRecord.id, last_read_at: moment().toISOString() }] : [],
          visits: [{ id: visit.id, chat_unread_message_count: left, vtime: Date.now() }],
        });
      }

      // ---------------------------------------------------------------- writing

      onSendButtonPress() {
        return this.sendMessage(this.getTypedText());
      }

      /** False keeps the focus in the field. */
      onSubmit(text: unknown): false {
        // A missing text becomes an empty string here; String(null) alone would give the word
        // "null".
        void this.sendMessage(String(text ?? ''));
        return false;
      }

      /** What is typed while a message is on its way stays: without its first words a sentence may say the opposite. */
      onChangeText() {
        // Changes made while a message is being sent give no typing notice.
        if (!this.isWaiting('data')) this.sendTypingNotice();
      }

      // ---------------------------------------------------------------- drawing

      /** In the signed-in person's time zone. */
      formatDT(time: ChatMessage['created_at']): string {
        const sent = moment(time);
        // Compares calendar days, not hours: a message sent at 23:55 shows the "today" term and
        // its time until midnight, and its full date ten minutes later.
        return sent.isSame(moment(), 'day')
          ? `${this.langTerm('today')} ${sent.format('LT')}`
          : sent.format('lll');
      }

      renderMessage({ item }: { item: unknown }): ReactNode {
        const { message, user_id, user_name, created_at } = item as ChatMessage;
        const sender = this.getMessageUser(user_id);
        // Taken from the stored user if there is one, else from the name the message carries. If
        // both are missing it is empty and the line above the bubble is left out.
        const name = this.getMessageUserName(sender, user_name);
        // The suffix picks the style variants. Some exist for one side only: lineRight reverses
        // the row to put the avatar at the right, and the left side uses plain line.
        const side = this.isMine(user_id) ? 'Right' : 'Left';
        return (
          <View style={this.style('row')} testID={`chatMessage${side}`}>
            {name ? (
              <Text style={this.style('note', `note${side}`, `name${side}`)}>{name.toUpperCase()}</Text>
            ) : null}
            <View style={this.style('line', `line${side}`)}>
              <View style={this.style('avatar')}>
                <UserAvatar user={sender} size="tiny" />
              </View>
              <View style={this.style('pointer', `pointer${side}`)} />
              <View style={this.style('bubble', `bubble${side}`)}>
                <Text selectable style={this.style('message')}>
                  {message}
                </Text>
              </View>
            </View>
            <Text style={this.style('note', `note${side}`)}>{this.formatDT(created_at)}</Text>
          </View>
        );
      }

      renderTypingNotices(): ReactNode {
        // A record gives a notice only if it is typing and a name is found, since the sentence is
        // built around the name.
        return this.state.chatRecords.map(({ id, user_id, isTyping }) => {
          const name = isTyping && this.getMessageUserName(this.getMessageUser(user_id));
          return name ? (
            <View key={id} style={this.style('row')}>
              <View style={this.style('bubble', 'bubbleLeft', 'typing')}>
                <Text style={this.style('typingText')}>{this.langTerm('name_is_typing', { name })}</Text>
              </View>
            </View>
          ) : null;
        });
      }

      renderDisabled(text: string): ReactNode {
        return (
          <View style={this.style('centered')}>
            <Icon icon="users-chat-with-bubble" style={this.style('disabledIcon')} />
            <Text style={this.style('disabledText')}>{text}</Text>
          </View>
        );
      }

      renderFailure(): ReactNode {
        return (
          <View role="alert" style={this.style('failure')}>
            <Text style={this.style('failureText')}>{this.langTerm('chat_not_loaded')}</Text>
            <Button
              type="link"
              caption={this.langTerm('try_again')}
              testID="reloadChat"
              waiting={this.isWaiting('getChatSession')}
              onPress={() => this.loadChatSession()}
            />
          </View>
        );
      }

      renderMessages(): ReactNode {
        const { visit, chatSessionID, chatRecords, messages, isLoaded } = this.state;
        // An empty box holds the list's place between the failure notice and the input bar. This
        // has to come before the spinner: isLoaded stays false during a new try, where the button
        // in the notice already shows the waiting.
        if (messages.length === 0 && isLoaded === false) return <View style={this.style('list')} />;
        // The spinner is for a chat with nothing to show; a reload with messages present leaves
        // them on screen.
        if (messages.length === 0 && this.isWaiting('getChatSession'))
          return <LoadingSpinner size="large" containerStyle={this.style('centered')} />;
        // A chat without records could not be read, and may well have been used.
        const isEmpty = chatRecords.length > 0 && messages.length === 0;
        // Someone who can write gets the empty list instead. For a viewer the chat counts as
        // unused if it was never created, or if the visit is past and its records hold no
        // messages.
        if (this.props.viewOnly && (!chatSessionID || (isHistoricalVisit(visit) && isEmpty)))
          return this.renderDisabled(this.langTerm('chat_was_not_utilized'));
        return (
          <List
            ref={this.captureReference('list')}
            role={this.props.viewOnly ? undefined : 'log'}
            style={this.style('list', this.props.messagesContainerStyle)}
            data={messages}
            itemHeight={ROW_HEIGHT}
            keyboardShouldPersistTaps="handled"
            // The list draws again only when one of its properties is new, and these read the state.
            renderItem={(args) => this.renderMessage(args)}
            renderFooter={() => this.renderTypingNotices()}
          />
        );
      }

      renderInputBar(): ReactNode {
        // The same key makes onChangeText hold back typing notices, so button and notices agree on
        // when a message is on its way.
        const isSending = this.isWaiting('data');
        return (
          <View style={this.style('inputBar')}>
            <View style={this.style('input')}>
              <TextField
                ref={this.captureReference('input')}
                field="text"
                testID="chatInputField"
                caption={this.langTerm('say_something', '{term}...')}
                skipFormRegistration
                autoCorrect={false}
                autoFill={false}
                autoFocus={!this.state.chatSessionID}
                canClear={false}
                returnKeyType="send"
                onChange={this.onChangeText}
                onSubmitEditing={this.onSubmit}
                onFocus={() => this.callProvidedCallback('onTextFieldFocus')}
                onBlur={() => this.callProvidedCallback('onTextFieldBlur')}
              />
            </View>
            <View {...KEEPS_FOCUS}>
              <Button
                type="link"
                caption={this.langTerm('send', '{^^^term}')}
                testID="sendChatMessage"
                style={this.style('sendButton')}
                internalContainerStyle={this.style('sendButton')}
                waiting={isSending}
                disabled={isSending}
                onPress={this.onSendButtonPress}
              />
            </View>
          </View>
        );
      }

      override render(): ReactNode {
        const { visit } = this.state;
        const { viewOnly, testID } = this.props;
        // Comes before everything else, so neither list nor field is drawn until the visit has
        // moved on. A viewer skips this and sees what the chat holds.
        if (!viewOnly && (isVisitScheduled(visit) || isVisitImpending(visit)))
          return this.renderDisabled(this.langTerm('chat_will_become_available_once_the_patient_joins'));
        // The failure is compared with false because undefined means that no load has ended yet,
        // which is no reason for a notice.
        return (
          <View
            style={this.style('container')}
            testID={testID}
            // A phone's list stays at its end by itself.
            onLayout={this.isMobilePlatform ? undefined : this.scrollToBottom}
          >
            {this.state.isLoaded === false && this.renderFailure()}
            {this.renderMessages()}
            {!viewOnly && this.renderInputBar()}
          </View>
        );
      }
    },
  { parent: VisitChat, mixins: [ChatSending, VisibilityChange] },
);
