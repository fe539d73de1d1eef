/*
 * Lists the channels that notify the signed-in user, with a switch and an address field for each,
 * and adds option groups and sound switches for staff. Stored values are copied into the state
 * when the panel starts, and switches and checkboxes edit that copy, while typed addresses stay in
 * the form until a save. Saving merges the addresses into the entries, has `planChanges` sort them
 * into deletions, creations and updates, and runs these steps one after the other through the
 * matching `...Action` methods. Each answer goes back into both the entry and the store, so a
 * repeated save plans only what is still open.
 */
import type { ReactNode } from 'react';
import { getStatus } from '@/api';
import {
  AdvancedText,
  Button,
  CheckBoxField,
  ContainerView,
  EmailField,
  Form,
  IconButton,
  NavigationButtons,
  PhoneField,
  SwitchField,
} from '@/app/kit';
import { componentFactory, type ResolveContext, rarezeStyleFactory, type Values } from '@/framework';
import {
  formatPhoneNumber,
  formDataHasChanged,
  type ID,
  isPatientUser,
  type NotificationChannel,
  type User,
} from '@/store';
import { AccountPanel } from '../account-panel';
import { formPanelStyles } from '../panel-styles';
import {
  CHANNEL_KINDS,
  type ChannelEntry,
  type ChannelKind,
  planChanges,
  toEntries,
} from './channel-entries';
import { DisableNotificationModal, NotificationTypeModal } from './notification-modals';
import { AUDIO_ALERTS, OPTION_GROUPS, type OptionGroup, type Preferences } from './notification-options';

interface NotificationsPanelState {
  /**
   * Follows the store on each resolve, unlike the three members below, which are read at the
   * start.
   */
  currentUser: User | undefined;
  /** Taken from the store once, and edited here until saved. */
  channels: readonly ChannelEntry[];
  /**
   * Keyed by preference name. An option group holds the list of names that are switched off; a
   * sound holds a boolean under `audio_` and its name.
   */
  preferences: Preferences;
  /**
   * What `preferences` is compared with to tell whether there is anything to save.
   */
  savedPreferences: Preferences;
}

const notificationsPanelStyles = rarezeStyleFactory(
  (theme) => ({
    container: { desktop: { maxWidth: 650 } },
    switch: {
      flexGrow: 0,
      flexShrink: 0,
      flexBasis: 'auto',
      width: 'auto',
      // On a phone, the switch and the field beside it both have a padding: one is enough.
      mobile: { marginRight: -theme.DEFAULT_FIELD_PADDING * 1.5 },
    },
    // With large text an address gets a line of its own.
    channel: { mobile: { flexWrap: 'wrap', rowGap: 0 } },
    target: { mobile: { flexBasis: 220 } },
    groups: { desktop: { flexDirection: 'row', gap: theme.DEFAULT_PADDING } },
    selectAll: { fontStyle: 'italic' },
  }),
  formPanelStyles,
);

/**
 * Counts for the whole module, not per panel, so that a key such as `added1` is not given out
 * twice, even when the panel is opened again.
 */
let addedCount = 0;

/** Lets each request end and keep what it achieved, so that another try sends only those that failed. */
async function sendAll(entries: readonly ChannelEntry[], send: (entry: ChannelEntry) => Promise<void>) {
  // `map` starts all requests at once, and `allSettled` waits for the slowest one even when
  // another has failed already.
  const results = await Promise.allSettled(entries.map(send));
  // The first failure in the order of the entries is the one reported: if the second and third of
  // three fail, the caller sees the reason of the second, after the first has been kept.
  const failure = results.find((result) => result.status === 'rejected');
  if (failure) throw failure.reason;
}

/** By which channels the account is notified; for staff also of what, and with which sounds. */
export const NotificationsPanel = componentFactory(
  'NotificationsPanel',
  ({ Parent }) =>
    class NotificationsPanel extends Parent<{ embedded?: boolean }, NotificationsPanelState> {
      static override styleSheet = notificationsPanelStyles;

      /**
       * The stored values are read on the initial pass alone. Reading them on later passes would
       * overwrite unsaved edits whenever the store changes, which the save itself brings about.
       */
      override resolveState(context: ResolveContext): Values {
        const { state, selectors, initial } = context;
        return this.own(
          super.resolveState(context),
          { currentUser: selectors.getCurrentUser(state) },
          initial && this._readStored(context),
        );
      }

      /**
       * Brings each group's setting into the form of a list: a missing value becomes `[]`, a
       * single `'a'` becomes `['a']`, and a list stays as it is. `renderCheckboxFields` relies on
       * that.
       */
      _readStored({ state, selectors }: ResolveContext) {
        const preferences: Preferences = Object.fromEntries([
          ...OPTION_GROUPS.map(({ preference }) => [
            preference,
            [selectors.getUserPreferenceValue(state, preference) ?? []].flat(),
          ]),
          // A sound without a stored setting shows as on, and is stored so by the first save.
          ...AUDIO_ALERTS.map(({ name }) => [
            `audio_${name}`,
            Boolean(selectors.getUserPreferenceValue(state, `audio_${name}`, true)),
          ]),
        ]);
        // This order is also the order of the rows: default channels first, then custom ones, then
        // those added in the panel, which are appended.
        const channels = toEntries([
          ...selectors.getDefaultChannels(state),
          ...selectors.getCustomChannels(state),
        ]);
        // Both members start as the same object. That works because edits replace `preferences`
        // and never change it in place.
        return { channels, preferences, savedPreferences: preferences };
      }

      // ---------------------------------------------------------------- editing

      _changeChannel(key: string, changes: Partial<ChannelEntry>): void {
        // Replaces the one entry by a changed copy. A key that matches no entry leaves the
        // contents as they were.
        this.setState({
          channels: this.state.channels.map((entry) =>
            entry.key === key ? { ...entry, ...changes } : entry,
          ),
        });
      }

      _setPreference(name: string, value: Preferences[string]): void {
        // Must stay a copy: writing into the object would change `savedPreferences` along with it,
        // and the save would then see no difference.
        this.setState({ preferences: { ...this.state.preferences, [name]: value } });
      }

      /**
       * Switches the entry first, then offers to remove it as well when it was switched off. The
       * dialog therefore needs no callback for mere disabling: `is_active` is already false when
       * it opens.
       */
      async onToggleSwitch({ key, kind, saved }: ChannelEntry, isOn: boolean): Promise<void> {
        this._changeChannel(key, { is_active: isOn });
        // A default channel can be switched off but not removed here. An added channel without a
        // stored record does get the dialog.
        if (isOn || saved?.default) return;
        // The form is asked because `target` in the entry is brought up to date only by a save;
        // the dialog would otherwise name the old address.
        const target = (await this.getFormData<Record<string, string>>(false))[key] ?? '';
        // Removing just marks the entry, which hides its row. The request to delete it goes out
        // with the next save.
        this.pushModal(
          <DisableNotificationModal
            title={this.langTerm('disable_or_remove')}
            message={this.langTerm('would_you_like_to_disable_or_remove_notification')}
            notification={kind === 'email' ? target : formatPhoneNumber(target)}
            onRemove={() => this._changeChannel(key, { removed: true })}
          />,
        );
      }

      onSelectNotificationType(kind: ChannelKind): void {
        addedCount += 1;
        // Without `saved`, the entry counts as new and is planned as a creation. It starts
        // switched off, with an empty address.
        const entry = { key: `added${addedCount}`, kind, target: '', is_active: false };
        this.setState({ channels: [...this.state.channels, entry] });
      }

      onAddNotification(): void {
        const title = this.langTerm('add_notification');
        this.pushModal(<NotificationTypeModal title={title} onSelect={this.onSelectNotificationType} />);
      }

      // ---------------------------------------------------------------- saving

      onSaveChanges(): Promise<void> {
        // `save` calls `_saveChanges` with the form's values. The method is handed over without an
        // arrow function, here as with other callbacks, so it depends on the base class binding
        // `this`.
        return this.save(this._saveChanges);
      }

      /**
       * `targets` holds the typed addresses under the keys of their entries, as each address field
       * is registered with `field={key}`.
       */
      async _saveChanges(targets: Record<string, string | undefined>): Promise<void> {
        const { currentUser, preferences, savedPreferences } = this.state;
        // A removed entry has no field in the form, so it falls back to the address it had.
        const channels = this.state.channels.map((entry) => ({
          ...entry,
          target: targets[entry.key] ?? entry.target,
        }));
        // Set before anything is sent, so that the typed addresses are in the state even if a
        // request fails afterwards.
        this.setState({ channels });
        // Steps without entries are dropped, so a length of 0 below means that no channel needs a
        // request.
        const steps = planChanges(channels).filter(([, entries]) => entries.length > 0);
        if (steps.length === 0 && !formDataHasChanged(savedPreferences, preferences)) return;

        // The steps run in sequence, while the requests within a step run side by side. A step
        // that fails ends the save here: later steps and the preferences are not sent.
        for (const [action, entries] of steps) await this.runDataAction(action, entries);
        // Patients see neither the option groups nor the sounds, so nothing is stored for them.
        if (isPatientUser(currentUser)) return;
        // Sends every preference, not just the changed ones, and does so too when only a channel
        // was edited.
        await Promise.all(
          Object.entries(preferences).map(([name, value]) =>
            this.runDataAction('updatePreference', currentUser!.id, name, value),
          ),
        );
        // Reached once all preferences are stored. It takes the values read at the start of the
        // save, so a box ticked while the requests were running still counts as a change.
        this.setState({ savedPreferences: preferences });
      }

      deleteChannelsAction(entries: readonly ChannelEntry[]): Promise<void> {
        return sendAll(entries, async ({ key, saved }) => {
          if (!saved) return;
          // A 404 means the channel is gone already, which is the wanted result, so it passes as
          // success. Any other error makes this entry fail.
          await this.rarezeAPI('deleteChannel', { channelID: saved.id }).catch((error) => {
            if (getStatus(error) !== 404) throw error;
          });
          // The entry stays in the state, marked as removed but without a record, and for that
          // combination `planChanges` plans nothing. Another save thus does not delete it again.
          this._changeChannel(key, { saved: undefined });
          // The list is read from the store at this point, after the request, because other
          // deletions of the same step may have shortened it in the meantime.
          this.getStore(({ state, selectors, actions, dispatch }) =>
            dispatch(
              actions.setChannels(selectors.getAllChannels(state).filter(({ id }) => id !== saved.id)),
            ),
          );
        });
      }

      /**
       * Channels made here are never default ones, so they can be removed again later. `_keep`
       * gives the entry its record, which turns the next change into an update instead of a second
       * creation.
       */
      createChannelsAction(entries: readonly ChannelEntry[]): Promise<void> {
        return sendAll(entries, async ({ key, kind, target, is_active }) =>
          this._keep(key, await this.rarezeAPI('createChannel', { default: false, is_active, kind, target })),
        );
      }

      updateChannelsAction(entries: readonly ChannelEntry[]): Promise<void> {
        return sendAll(entries, async ({ key, saved, target, is_active }) => {
          // The whole stored record is sent, with the two editable members replaced.
          const data = { ...saved!, target, is_active };
          await this._keep(key, await this.rarezeAPI('updateChannel', { data }));
        });
      }

      async _keep(key: string, saved: NotificationChannel | undefined): Promise<void> {
        // An answer without an id counts as a failure. It throws before the entry or the store is
        // touched, so the entry keeps its old record and is planned again.
        if (!saved?.id) throw new Error(this.langTerm('error_generic_error_message'));
        const { target, is_active } = saved;
        // Address and switch are taken from the answer along with the record, so the entry agrees
        // with what is stored and needs no further request.
        this._changeChannel(key, { saved, target: target ?? '', is_active: Boolean(is_active) });
        await this.getStore()?.multiDispatchUpdate({ data: { channels: [saved] } });
      }

      async updatePreferenceAction(ownerID: ID, name: string, value: Preferences[string]): Promise<void> {
        const saved = await this.rarezeAPI('updatePreference', { name, ownerID, ownerType: 'User', value });
        if (!saved) throw new Error(this.langTerm('error_generic_error_message'));
        // Fills in what the answer may leave out; where both have a member, the answer wins, as it
        // is spread last.
        const sent = { name, owner_id: Number(ownerID), owner_type: 'User', value };
        await this.getStore()?.multiDispatchUpdate({ data: { preferences: [{ ...sent, ...saved }] } });
      }

      // ---------------------------------------------------------------- drawing

      _renderChannel(entry: ChannelEntry): ReactNode {
        const { key, kind, target, is_active, removed } = entry;
        // No row also means no field in the form, which is why `_saveChanges` needs its fallback
        // for the address.
        if (removed) return null;
        const { caption, icon, validate } = CHANNEL_KINDS[kind];
        // Every kind but `email` is treated as a phone number, as in the dialog of
        // `onToggleSwitch`.
        const Input = kind === 'email' ? EmailField : PhoneField;
        return (
          <ContainerView key={key} style={this.style('row', 'channel')}>
            <ContainerView style={this.style('switch')}>
              <SwitchField
                field={`${key}Active`}
                eventID={`${kind}Notification`}
                testID={`${kind}Toggle`}
                accessibilityLabel={this.langTerm(caption)}
                value={is_active}
                disabled={this.isWaiting()}
                onChange={(isOn) => this.onToggleSwitch(entry, Boolean(isOn))}
              />
            </ContainerView>
            <ContainerView style={this.style('grow', 'target')}>
              <Input
                field={key}
                testID={`${kind}Input`}
                caption={this.langTerm(caption)}
                icon={icon}
                value={target}
                canClear={false}
                validate={validate}
                disabled={this.isWaiting()}
              />
            </ContainerView>
          </ContainerView>
        );
      }

      /**
       * Draws a group whose preference lists the unwanted names, so a box is ticked when its name
       * is absent. With options a, b, c and a stored `['b']`, a and c are ticked, and "select all"
       * is not. Unticking a gives `['a', 'b']`; ticking "select all" then gives `[]`.
       */
      renderCheckboxFields({ prefix, caption, selectAllID, preference, options }: OptionGroup): ReactNode {
        const blacklist = [this.state.preferences[preference]].flat();
        const known = Object.keys(options);
        // Serves a single box with one name and "select all" with all of them. The value lives in
        // the state and not in the form, so it does not turn up among the addresses of a save.
        const choose = (names: readonly string[]) => ({
          captionInteractable: true,
          skipFormRegistration: true,
          value: !names.some((name) => blacklist.includes(name)),
          // Names the box stands for follow the tick, and the others keep their place in the list.
          // Since the result is filtered from `known`, a stored name that is no longer an option
          // drops out with the first change.
          onChange: (isWanted: unknown) =>
            this._setPreference(
              preference,
              known.filter((name) => (names.includes(name) ? !isWanted : blacklist.includes(name))),
            ),
        });
        return (
          <ContainerView key={prefix} style={this.style(!this.isMobileView && 'grow')}>
            {this.renderSection(caption, false)}
            <CheckBoxField
              {...choose(known)}
              testID={selectAllID}
              caption={this.langTerm('select_all')}
              captionStyle={this.style('selectAll')}
            />
            {Object.entries(options).map(([name, label]) => (
              <CheckBoxField
                key={name}
                {...choose([name])}
                testID={`${prefix}_${name}_checkbox`}
                caption={this.langTerm(label)}
              />
            ))}
          </ContainerView>
        );
      }

      /**
       * Here true means on, the reverse of the option groups, whose lists hold what is off.
       */
      renderAudioNotifications(): ReactNode {
        return (
          <ContainerView style={this.style('block')}>
            {this.renderSection('audio_alerts')}
            {this.renderHeader('audio_alerts', undefined, 'adjust_audio_alerts')}
            {AUDIO_ALERTS.map(({ name, description, testID }) => (
              <ContainerView key={name} style={this.style('row')}>
                <ContainerView style={this.style('switch')}>
                  <SwitchField
                    skipFormRegistration
                    eventID={`${testID}Notification`}
                    testID={testID}
                    accessibilityLabel={this.langTerm(name)}
                    value={this.state.preferences[`audio_${name}`]}
                    disabled={this.isWaiting()}
                    onChange={(isOn) => this._setPreference(`audio_${name}`, Boolean(isOn))}
                  />
                </ContainerView>
                <ContainerView style={this.style('grow', 'inset')}>
                  <AdvancedText style={this.style('text')}>{this.langTerm(name)}</AdvancedText>
                  <AdvancedText style={this.style('smallText')}>{this.langTerm(description)}</AdvancedText>
                </ContainerView>
              </ContainerView>
            ))}
          </ContainerView>
        );
      }

      /**
       * Sits inside the form below the channel rows. As the button for adding a channel is here,
       * patients can edit the channels they have but not add any.
       */
      _renderStaffChoices(): ReactNode {
        return (
          <>
            <ContainerView style={this.style('centered')}>
              <IconButton
                icon="fal-fa-plus-circle"
                size={this.styleProp('ICON_SIZE_SMALL')}
                caption={this.langTerm('add_notification')}
                eventID="addNotification"
                testID="addNotification"
                onPress={this.onAddNotification}
              />
            </ContainerView>
            <ContainerView style={this.style('groups')}>
              {OPTION_GROUPS.map(this.renderCheckboxFields)}
            </ContainerView>
            {this.renderAudioNotifications()}
          </>
        );
      }

      override render(): ReactNode {
        const isStaff = !isPatientUser(this.state.currentUser);
        const content = (
          <>
            {isStaff && this.renderHeader('notifications', 'fal-fa-bell')}
            {isStaff && (
              <AdvancedText style={this.style('description')}>
                {this.langTerm('stay_in_touch_with_your_patients_and_get_notified')}
              </AdvancedText>
            )}
            {this.renderSection('notification_preferences')}
            <Form guarded ref={this.setFormReference} fullWidth>
              {this.state.channels.map(this._renderChannel)}
              {isStaff && this._renderStaffChoices()}
            </Form>
            <NavigationButtons vertical={this.isMobileView}>
              <Button
                caption={this.langTerm('save_changes')}
                eventID="updateNotificationPrefs"
                testID="saveNotificationChanges"
                // Enter is for the forms of the e-mail address and the password in the settings.
                actionable={!this.props.embedded}
                disabled={this.isWaiting()}
                waiting={this.isWaiting()}
                onPress={this.onSaveChanges}
              />
            </NavigationButtons>
          </>
        );
        // Embedded, the panel returns its bare content; otherwise the parent class draws its own
        // surroundings around it.
        return this.props.embedded ? content : super.render(content);
      }
    },
  { parent: AccountPanel },
);
