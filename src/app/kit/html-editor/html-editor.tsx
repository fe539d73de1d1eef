import {
  componentFactory,
  Entries,
  generateFontStyleTag,
  type Handler,
  type ResolveContext,
  type StyleInput,
  type Values,
} from '@/framework';
import { links, noticeMissingPart, WebView } from '@/platform';
import { digest } from '@/utils';
import { ContainerView } from '../container-view/container-view';
import { LoadingSpinner } from '../loading-spinner/loading-spinner';
import { type EditorLock, type EditorReport, type EditorText, makeEditorPage } from './editor-page';
import { htmlEditorStyles } from './html-editor-styles';

export interface HTMLEditorProps {
  /** The text to edit. A new one takes the place of what was written. */
  value?: string | null;
  scrollEnabled?: boolean;
  autoHeight?: boolean;
  style?: StyleInput;
  /** The text is shown from now on, and `value()` answers it. */
  onReady?: Handler;
}

interface HTMLEditorState {
  editorReady: boolean;
  /** The editor could not be loaded; it is tried again and again. */
  isMissing: boolean;
  attempts: number;
}

const RETRY_DELAY = 5000;

let made = 0;

/** Edits a formatted text as it will look. */
export const HTMLEditor = componentFactory(
  'HTMLEditor',
  ({ Parent }) =>
    class HTMLEditor extends Parent<HTMLEditorProps, HTMLEditorState> {
      static override styleSheet = htmlEditorStyles;

      /** Tells this editor from all others. */
      declare readonly uuid: string;
      declare _page: string;
      /** The text: as it was written, or as the page told it since. */
      declare _html: string;
      declare _writes: number;
      /** The last write that the page has answered, with the text as it would write it itself. */
      declare _answered?: number;
      declare _entries: Entries;
      /** The attempt whose page has run its first script. */
      declare _begun?: number;
      readonly _entry = { value: () => this._html };

      override construct() {
        super.construct();
        made += 1;
        const uuid = `RarezeAppWebView_${digest(`${Date.now()}-${made}`).toUpperCase()}`;
        Object.defineProperty(this, 'uuid', { value: uuid });
        this._page = makeEditorPage({
          id: uuid,
          language: this.getCurrentLocale().slice(0, 2),
          fonts: generateFontStyleTag(),
        });
        this._html = '';
        this._writes = 0;
        this._entries = new Entries(this);
      }

      override componentUnmounting() {
        super.componentUnmounting();
        this._entries.end();
      }

      override resolveState(context: ResolveContext<HTMLEditorProps>): Values {
        return this.own(
          super.resolveState(context),
          this.getState({ editorReady: false, isMissing: false, attempts: 1 }),
        );
      }

      onPropUpdated_value(value: string | null | undefined) {
        this.value(value);
      }

      /** Writes the text. Without one it answers the present text: nothing while there is no editor yet. */
      value(html?: string | null): string | undefined {
        const { editorReady } = this.state;
        if (html == null) return editorReady ? this._html : undefined;
        this._entries.forget(this._entry);
        this._html = html;
        if (editorReady) this._write();
        return undefined;
      }

      saveEntries<T>(work: () => T | PromiseLike<T>): Promise<T> {
        return this._entries.save(work);
      }

      _write() {
        this._writes += 1;
        this._tell({ html: this._html, write: this._writes });
      }

      /** While it is locked, the text can be read, but not changed. */
      lock(isLocked: boolean): void {
        if (this.state.editorReady) this._tell({ isLocked });
      }

      _tell(message: EditorText | EditorLock) {
        this.getReference<WebView>('webview')?.postMessage(JSON.stringify(message));
      }

      _tryLater(): void {
        noticeMissingPart();
        this.setState({ isMissing: true });
        this.delay(() => this.setState({ attempts: this.state.attempts + 1 }), RETRY_DELAY, 'retry');
      }

      /** A page whose first script is missing can't tell. */
      _onPageLoad(): void {
        if (this._begun !== this.state.attempts) this._tryLater();
      }

      onMessage({ nativeEvent: { data } }: { nativeEvent: { data: string } }) {
        const report: EditorReport = JSON.parse(data);
        if (report === 'begun') this._begun = this.state.attempts;
        else if (report === 'ready') {
          this.clearDelay('retry');
          this.setState({ editorReady: true });
          this._write();
          this.callProvidedCallback('onReady');
        } else if (report === 'missing') this._tryLater();
        else if (report.write === this._writes) {
          // A report with an older number is from before the editor got the last text, and is ignored.
          if (this._answered === report.write) this._entries.note(this._entry);
          this._answered = report.write;
          this._html = report.html;
        }
      }

      onShouldStartLoadWithRequest({ url }: { url?: string }): boolean {
        if (!url || !/^http/i.test(url)) return true;
        void this.attempt('openLink', () => links.openURL(url));
        return false;
      }

      override render() {
        const { scrollEnabled, autoHeight, style, testID } = this.props;
        const { editorReady, isMissing, attempts } = this.state;
        return (
          <ContainerView
            className={this.getRootClassName()}
            style={this.style('container', style)}
            testID={testID}
          >
            <ContainerView style={this.style('webview', !editorReady && 'webviewHidden')}>
              <WebView
                key={attempts}
                ref={this.captureReference<WebView>('webview')}
                source={{ html: this._page }}
                title={this.langTerm('text')}
                scrollEnabled={scrollEnabled === true && !autoHeight}
                onLoad={this._onPageLoad}
                onMessage={this.onMessage}
                onShouldStartLoadWithRequest={this.onShouldStartLoadWithRequest}
              />
            </ContainerView>
            {!editorReady && (
              <LoadingSpinner
                size="large"
                containerStyle={this.style('loadingSpinner')}
                message={isMissing ? this.langTerm('service_does_not_answer') : undefined}
              />
            )}
          </ContainerView>
        );
      }
    },
);
export type HTMLEditor = InstanceType<typeof HTMLEditor>;
