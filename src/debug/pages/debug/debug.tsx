/*
 * Registers the debug page, which shows facts about the build and a form for environment, practice
 * and remote console. On mounting, it reads the device and the last stored error side by side, and
 * a spinner stands in until the device is read. Apply changes the running application through
 * moveTo, while the switch button stores the environment for the session and restarts. The two
 * work in that order: Apply first, then a switch to make the new environment the one the page
 * starts with.
 */
import moment from 'moment-timezone';
import type { ReactNode } from 'react';
import {
  Button,
  ContainerView,
  copyToClipboard,
  Form,
  LayoutContainer,
  LoadingSpinner,
  NavigationButtons,
  SelectBoxField,
  TextField,
} from '@/app/kit';
import type { ResolveContext, Values } from '@/framework';
import { pageFactory } from '@/navigation';
import { device, restartPage, storage } from '@/platform';
import type { RemoteConsole } from '@/shell';
import type { User } from '@/store';
import { capitalize, generateShortSecret, get, prettify } from '@/utils';
import { debugPageStyles } from './debug-styles';
import {
  decodeLastError,
  ENVIRONMENT_OVERRIDE,
  type LastError,
  moveTo,
  type Place,
  readConsoleAddress,
} from './settings';

interface DebugState {
  currentUser: User | undefined;
  /**
   * Set together with the device's values; until then render shows nothing but the spinner.
   */
  pageReady: boolean;
  deviceSecret: string | null;
  buildNumber: string | null;
  /**
   * Decoded for display, while the raw text beside it is what goes to the clipboard.
   */
  lastError?: LastError;
  /** The last error as it is stored. */
  lastErrorRaw?: string;
}

const ENVIRONMENTS = ['production', 'acceptance', 'devtest', 'production32', 'acceptance32', 'devtest32'].map(
  (value) => ({ value, caption: capitalize(value) }),
);

/**
 * For handles and addresses, which must arrive exactly as typed, without correction or a capital
 * at the start.
 */
const AS_TYPED = { autoCorrect: false, autoCapitalize: 'none', noOptional: true } as const;

/**
 * Looked up anew at each call, because the console is a global that may be absent. Callers
 * therefore use optional chaining.
 */
const getRemoteConsole = () => (globalThis as { rarezeRemoteConsole?: RemoteConsole }).rarezeRemoteConsole;

/**
 * A read-only field without a field name and left out of the form's registration, so that facts
 * don't mix with the values applySettings collects.
 */
const renderFact = (caption: string, value: string | null | undefined) => (
  <TextField caption={caption} value={value} disabled autoExpand noOptional skipFormRegistration />
);

/** Tells developers which build runs, and lets them choose its environment, practice and console. */
pageFactory(
  debugPageStyles,
  'DebugPage',
  ({ Parent }) =>
    class DebugPage extends Parent<{}, DebugState> {
      /**
       * A plain field and not state, since it must hold at once: a second press while the storage
       * is still writing finds it set and returns.
       */
      switchAppPressed = false;

      /**
       * Neither read is awaited, so they may finish in any order, and the error can appear after
       * the form.
       */
      override componentMounting() {
        super.componentMounting();
        void this._readLastError();
        void this._readDevice();
      }

      override resolveState(context: ResolveContext): Values {
        return this.own(super.resolveState(context), {
          ...this.getState({ pageReady: false, deviceSecret: null, buildNumber: null }),
          currentUser: context.selectors.getCurrentUser(context.state),
        });
      }

      async _readLastError(): Promise<void> {
        const lastErrorRaw = await storage.getItem('@lastError');
        // With nothing stored, decoding is skipped; a text that can't be decoded gives undefined.
        // In both cases the state stays as it is and no error is shown.
        const lastError = lastErrorRaw && decodeLastError(lastErrorRaw);
        if (lastError) this.setState({ lastError, lastErrorRaw });
      }

      async _readDevice(): Promise<void> {
        const deviceSecret = generateShortSecret(await device.getUniqueID());
        // One setState for all three, so the form doesn't appear before the values it displays.
        this.setState({ deviceSecret, buildNumber: device.getBuildNumber(), pageReady: true });
      }

      /**
       * Handles the console first and the move second. A connection that fails jumps to the catch,
       * and the move isn't tried.
       */
      async applySettings(): Promise<void> {
        try {
          // Takes the console's address out, so that the rest is just the place moveTo expects.
          const { remoteConsoleHost, ...place } = await this.getFormData<
            Place & { remoteConsoleHost?: string }
          >();
          const app = this.getApp();
          if (!app) return;
          const { host, port } = readConsoleAddress(remoteConsoleHost ?? '');
          // An emptied field means disconnect. With "desk.test:8085" typed, connect gets
          // "desk.test" and 8085; without a port it gets undefined as the second argument.
          if (host) await getRemoteConsole()?.connect(host, port);
          else getRemoteConsole()?.disconnect();
          await moveTo(app, place);
          // Environment and practice live in the application and not in this page's state, so the
          // caption of the switch button needs a render of its own.
          this.forceUpdate();
        } catch (error) {
          console.error('The settings could not be applied:', error);
        }
      }

      sendAirbrakeAlert(): void {
        this.showConfirmModal({
          title: this.langTerm('are_you_sure'),
          message: "By pressing Ok, an Airbrake Alert will be sent to Rareze's Slack",
          defaultAction: 'no',
          // The report is sent from here, so it takes a confirmation, and the default answer is
          // no.
          onConfirm: ({ event }) =>
            this.airbrakeError('Test Error to validate Airbrake Integration', { event }),
        });
      }

      renderAirbrakeButton(): ReactNode {
        return (
          <Button caption="Send Airbrake Alert (Rareze Core Frontend)" onPress={this.sendAirbrakeAlert} />
        );
      }

      async _switchApp(environment: string): Promise<void> {
        if (this.switchAppPressed) return;
        this.switchAppPressed = true;
        // Awaited before the restart, or the page might start again without the override having
        // been written.
        await storage.setItem(ENVIRONMENT_OVERRIDE, environment, 'session');
        restartPage();
      }

      renderUpdateButton(): ReactNode {
        // The environment the application is in now, which after Apply is the one just chosen, not
        // the one selected but unapplied in the form.
        const environment = this.getApp()?.getEnvironment() ?? '';
        return (
          <Button caption={`Switch App To ${environment}`} onPress={() => this._switchApp(environment)} />
        );
      }

      _renderForm(spacing: number): ReactNode {
        const app = this.getApp();
        // Gives undefined when the application or the entry is missing. The build time is tested
        // before it is formatted, since moment(undefined) would show the present time as that of
        // the build.
        const build = (name: string) => get<string>(app?.getConfig(), `build.${name}`);
        // Its host and port are joined by a colon, the form readConsoleAddress reads back. Empty
        // parts are filtered out, so a host without a port has no trailing colon.
        const remote = getRemoteConsole();
        return (
          <Form ref={this.setFormReference} style={this.style('formStyle')}>
            <LayoutContainer direction="vertical" spacing={spacing}>
              {renderFact('App Version', this.state.buildNumber)}
              {renderFact('Build Target Version', build('deploymentTargetVersion'))}
              {renderFact('Build Target', build('deploymentTarget'))}
              {renderFact('Build Platform', build('deploymentPlatform'))}
              {renderFact('Build Time', build('buildTime') && moment(build('buildTime')).format('lll'))}
              {renderFact('Built By', prettify(build('builtBy')))}
              <SelectBoxField
                field="environment"
                testID="environment"
                caption="Environment"
                options={ENVIRONMENTS}
                value={app?.getEnvironment()}
                noOptional
              />
              <TextField
                {...AS_TYPED}
                field="practiceHandle"
                caption="Set Practice Handle"
                value={app?.getState('practiceHandle')}
                canClear
              />
              {renderFact('Remote Console Secret', this.state.deviceSecret)}
              <TextField
                {...AS_TYPED}
                field="remoteConsoleHost"
                caption="Remote Console IP"
                value={[remote?.host(), remote?.port()].filter(Boolean).join(':')}
              />
            </LayoutContainer>
          </Form>
        );
      }

      override render(): ReactNode {
        const { pageReady, lastError, lastErrorRaw, currentUser } = this.state;
        if (!pageReady) {
          return super.render(
            <ContainerView layoutContext="main" style={this.style('loadingPageContainer')}>
              <LoadingSpinner size="large" />
            </ContainerView>,
          );
        }
        // A third of the theme's padding; a padding of 15 would give 5 between the rows.
        const spacing = this.styleProp<number>('DEFAULT_PADDING') / 3;
        return super.render(
          <ContainerView layoutContext="main">
            {this._renderForm(spacing)}
            {lastError && (
              <LayoutContainer direction="vertical" spacing={spacing} style={this.style('lastError')}>
                {renderFact('Last App Error', lastError.error?.message)}
                <Button caption="Copy To Clipboard" onPress={() => copyToClipboard(lastErrorRaw)} />
              </LayoutContainer>
            )}
            <ContainerView style={this.style('filler')} />
            <NavigationButtons vertical>
              {this.renderAirbrakeButton()}
              <Button caption="Apply" onPress={this.applySettings} />
              {!currentUser && (
                <Button
                  theme="white"
                  caption="To Login Page"
                  onPress={() => this.navigateTo({ flow: 'auth', reset: true })}
                />
              )}
              {this.renderUpdateButton()}
            </NavigationButtons>
          </ContainerView>,
        );
      }
    },
  () => ({
    debug: {
      area: 'debug',
      title: { term: 'debug' },
      authorizationRequired: false,
      firstInFlow: true,
      // While the flag is off this yields a falsy value instead of an item. The order of 999 is
      // meant to put it near the end of the menu.
      sideMenuItem: ({ state }) =>
        state.ui.debugEnabled && { order: 999, icon: 'fal-fa-heartbeat', title: { term: 'debug_page' } },
    },
  }),
);
