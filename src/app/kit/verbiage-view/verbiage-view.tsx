/*
 * Fills a practice's markup with values, cleans it, adds CSS scoped to it and shows the result in
 * a WebView, while a plain text prop skips all of this. The first page is written as a whole
 * document, and later ones are posted into it as JSON. _loadedPage records what the frame holds,
 * and nothing is posted until _onPageLoad has set it. In return the page posts its size, which
 * becomes width and height in the state, and its requests for links are refused and opened
 * outside.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  generateStyleSheetFromStyles,
  getRarezeIconFontFamily,
  glyphMap,
  type ResolveContext,
  type Style,
  type StyleInput,
  type Values,
} from '@/framework';
import { links, WebView } from '@/platform';
import type { Practice, User, VisitType } from '@/store';
import { areObjectsEqualShallow, digest, get, noe } from '@/utils';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { cleanMarkup, type DOMInterceptor } from './clean-markup';
import { getBaseRules, getIconRules, getThemeRules, type PageRules } from './page-rules';
import { type PracticePage, WRAPPER, writePage } from './practice-page';
import { getTemplateFunctions, type TemplateSource, toTemplateData } from './template-functions';
import { fillTemplate, type TemplateData } from './verbiage-template';
import { verbiageViewStyles } from './verbiage-view-styles';

export interface VerbiageViewProps {
  /** HTML that a practice wrote. */
  verbiage?: string | null;
  /** Shown when the practice's text is empty. */
  alternateText?: string | null;
  /** Shown as it is, without a page of its own. */
  text?: string | null;
  /**
   * A name that getThemeRules does not know leaves the base rules alone. An empty one counts as
   * default.
   */
  theme?: 'default' | 'auth' | 'help' | 'text' | (string & {});
  /** Makes the view as high as its content. */
  autoHeight?: boolean;
  scrollEnabled?: boolean;
  /** Laid over the page's own rules, by selector. */
  webviewCSS?: PageRules;
  /** Rules for what lies in the page's outermost elements. */
  bodyStyle?: PageRules;
  /** Values that the text may name. */
  data?: Readonly<Record<string, unknown>>;
  /**
   * Called with the view as this. It is part of the page's cache key, so a new function on each
   * render makes the page anew each time.
   */
  domInterceptor?: DOMInterceptor;
  style?: StyleInput;
  className?: string;
}

interface VerbiageViewState {
  currentUser?: User;
  currentPractice?: Practice;
  currentPatient?: User;
  currentVisitType?: VisitType;
  /** The size of the page inside the view. */
  width: number;
  height: number;
}

/** Until the page has measured itself. */
const FIRST_HEIGHT = 45;

const DEFAULT_SUPPORT_SITE = 'https://support.rareze.com';

const iconFont = getRarezeIconFontFamily();
/**
 * Made once when the module loads and shared by the views. A font without glyphs gives no rules.
 */
const iconRules = getIconRules(glyphMap[iconFont] ?? {}, iconFont);

/** A practice's own text, with its markup, in a page that can reach nothing of the application. */
export const VerbiageView = componentFactory(
  'VerbiageView',
  ({ Parent }) =>
    class VerbiageView extends Parent<VerbiageViewProps, VerbiageViewState> {
      static override styleSheet = verbiageViewStyles;

      /**
       * The page from which html was written is kept beside it: on load, that page is what the
       * frame shows, whatever the props are by then.
       */
      declare _document?: { autoHeight: boolean; page: PracticePage; html: string };
      /** What the frame shows, once it has loaded. */
      declare _loadedPage?: PracticePage;

      override resolveState(context: ResolveContext<VerbiageViewProps>): Values {
        const { state, selectors } = context;
        return this.own(super.resolveState(context), {
          ...this.getState({ width: this.styleProp<number>('APP_WIDTH', 0), height: FIRST_HEIGHT }),
          // Each is named in texts: when one changes, the old one must not stay on the screen.
          currentUser: state && selectors.getCurrentUser(state),
          currentPractice: state && selectors.getCurrentPractice(state),
          currentPatient: state && selectors.getCurrentVisitPatient(state),
          currentVisitType: state && selectors.getCurrentVisitType(state),
        });
      }

      // ------------------------------------------------------------ the text

      _getSupportSite(): string {
        return get(this.getConfigManager()?.getConfig(), 'supportSite', DEFAULT_SUPPORT_SITE);
      }

      /** What a text names as !!NAME!!; with _ENCODED after the name, as a part of an address. */
      getTemplateData(): TemplateData {
        // An empty name falls back as a missing one does, to Patient or General.
        const { currentPatient, currentVisitType } = this.getState();
        const site = this._getSupportSite();
        const data: Record<string, unknown> = {
          CURRENT_PATIENT_ID: currentPatient?.id ?? 0,
          CURRENT_PATIENT_FULL_NAME: currentPatient?.full_name || 'Patient',
          CURRENT_VISIT_TYPE_NAME: currentVisitType?.name || 'General',
          TICKET_URL: `${site}?ticket=1`,
          KNOWLEDGEBASE_URL: site,
        };
        // Copies for use in addresses: a name "A B" is also there as "A%20B". Values that count as
        // empty get no copy.
        const encoded = Object.entries(data)
          .filter(([, value]) => !noe(value))
          .map(([name, value]) => [`${name}_ENCODED`, encodeURIComponent(String(value))]);
        return { ...data, ...Object.fromEntries(encoded) };
      }

      /**
       * Fills the !!NAME!! marks without cleaning the markup. The record for braces is empty, so a
       * call such as {ROUND:1.5} comes out as the error mark.
       */
      replaceTemplateData(text: string): string {
        return fillTemplate(text, this.getTemplateData(), {});
      }

      prepareDataForCompiler(...sources: TemplateSource[]): Record<string, unknown> {
        return toTemplateData(sources);
      }

      /** What a text can put in braces, besides the theme's values. */
      _getBraceData(): TemplateData {
        const { currentUser, currentPractice } = this.getState();
        const theme = this.getTheme()!.getThemeProperties();
        // A missing context becomes the text UNDEFINED, which a comparison with MODAL answers with
        // no.
        const masterContext = String(this.context.currentMasterLayoutContext).toUpperCase();
        const site = this._getSupportSite();
        // Later entries win. A field of the data prop can replace a theme value, but not the names
        // below it, nor a function such as ROUND. In a modal, DEFAULT_PADDING stands for the
        // modal's own padding, so the same text fits both places.
        return {
          ...theme,
          ...this.prepareDataForCompiler(
            { prefix: '', value: this.props.data },
            { prefix: 'user_', value: currentUser },
            { prefix: 'practice_', value: currentPractice },
          ),
          TICKET_URL: `${site}/support/tickets/new`,
          KNOWLEDGEBASE_URL: site,
          MASTER_CONTEXT: masterContext,
          DEFAULT_PADDING: masterContext === 'MODAL' ? theme.DEFAULT_MODAL_PADDING : theme.DEFAULT_PADDING,
          ...getTemplateFunctions(theme),
        };
      }

      sanitizeHTML(html: string): string {
        // Filling comes before cleaning, so that the interceptor and the cleaning see the finished
        // markup, with addresses already put together from their values.
        const filled = fillTemplate(html, this.getTemplateData(), this._getBraceData());
        const { domInterceptor } = this.props;
        // Without a fixed target, cleanMarkup keeps _self and turns any other target into _blank.
        return cleanMarkup(filled, this.isMobilePlatform ? '_system' : undefined, domInterceptor?.bind(this));
      }

      // ------------------------------------------------------------ the page

      _look(...names: string[]): Style {
        // Passed on as a bare function, so it has to stay bound to the view.
        return this.rawStyle(names);
      }

      getDefaultCSS(...extra: (PageRules | null | undefined)[]): PageRules {
        const theme = this.getTheme()!.getThemeProperties();
        // The base rules are a new object on each call, so it can be written into, while the
        // shared iconRules are only read. An extra with the key a replaces the whole base rule for
        // a, and null extras are skipped.
        return Object.assign(getBaseRules(theme, this._look), iconRules, ...extra);
      }

      getThemeCSS(name: string, ...extra: (PageRules | null | undefined)[]): PageRules {
        const theme = this.getTheme()!.getThemeProperties();
        // The theme's rules go in first, so those of the caller win over them.
        return this.getDefaultCSS(getThemeRules(name, theme, this._look, this.isMobileView), ...extra);
      }

      _makePage(): PracticePage {
        const { verbiage, alternateText, theme, webviewCSS, bodyStyle } = this.props;
        // The alternate text takes the same way through filling and cleaning. With neither text
        // the page is empty.
        const clean = this.sanitizeHTML((noe(verbiage) ? alternateText : verbiage) ?? '');
        // The class comes from the cleaned content, so equal texts share it and the rules are
        // scoped to this text.
        const pageClass = `rarezeAppVerbiageView_${digest(clean).toUpperCase()}`;
        const wrapper = `.${WRAPPER}.${pageClass}`;
        // Order matters between rules of equal weight: the reset comes first, bodyStyle last. A
        // missing bodyStyle is filtered out below.
        const css = [
          `html,body,${wrapper}{padding:0;margin:0;border-width:0;overflow-x:hidden;overflow-y:auto;}`,
          generateStyleSheetFromStyles(this.getThemeCSS(theme || 'default', webviewCSS), `.${pageClass}`),
          bodyStyle && generateStyleSheetFromStyles(bodyStyle, `html,body,${wrapper}`),
        ];
        // One closing html, body or div tag anywhere counts as markup with its own container:
        // "<p>a</p>" is wrapped in a block, "<div>a</div>" is not. Lower case is enough, because
        // the cleaned markup is written that way.
        const isWhole = /<\s*\/\s*(html|body|div)\s*>/.test(clean);
        return {
          className: `${WRAPPER} ${pageClass}`,
          css: css.filter(Boolean).join(' '),
          content: isWhole ? clean : `<div style="display:block;overflow:hidden;">${clean}</div>`,
        };
      }

      _getPage(): PracticePage {
        const { verbiage, alternateText, theme, webviewCSS, bodyStyle, data, domInterceptor } = this.props;
        // The size is kept out of the cache key. Otherwise each message about the height would
        // have the page filled and cleaned again.
        const { width, height, ...state } = this.getState();
        // The callback ignores its arguments, which serve only as the key. Whatever _makePage or
        // the methods below it begin to read must be added here, or an old page stays on the
        // screen.
        return this.memoizeWithCacheID(
          '_page',
          (..._inputs: unknown[]) => this._makePage(),
          verbiage,
          alternateText,
          theme,
          webviewCSS,
          bodyStyle,
          data,
          domInterceptor,
          this.context.currentMasterLayoutContext,
          this.getTheme()?.getThemeProperties(),
          ...Object.values(state),
        );
      }

      /** The first page as a document; to load another one for each change would take long, and flicker. */
      _getDocument(): string {
        const { autoHeight = false } = this.props;
        // With no document yet, undefined differs from both true and false, so the first call
        // writes one. After that only autoHeight matters, because whether the page tells its
        // height is written into the document itself.
        if (this._document?.autoHeight !== autoHeight) {
          const page = this._getPage();
          this._document = { autoHeight, page, html: writePage(page, autoHeight) };
        }
        return this._document!.html;
      }

      _onPageLoad(): void {
        // Props or records may have changed while the document was loading. Taking the written
        // page as the loaded one lets the update that follows find the difference and post it.
        this._loadedPage = this._document?.page;
        this.componentDidUpdate();
      }

      override componentDidUpdate(): void {
        // Before loading, the frame could miss a message, and a plain text has no frame at all.
        if (!this._loadedPage || this.props.text) return;
        const page = this._getPage();
        // Compares class, CSS and content, so a page that was made again with the same result is
        // not posted.
        if (!areObjectsEqualShallow(page, this._loadedPage)) {
          this.getReference<WebView>('webview')?.postMessage(JSON.stringify(page));
        }
        this._loadedPage = page;
      }

      // ------------------------------------------------------------ what the page tells

      onMessage({ nativeEvent: { data } }: { nativeEvent: { data: string } }): void {
        // A message can be any text. What does not parse, or lacks a numeric width and height, is
        // dropped and the old size stays.
        let size: { width?: unknown; height?: unknown } | null;
        try {
          size = JSON.parse(data);
        } catch {
          return;
        }
        const { width, height } = size ?? {};
        if (typeof width !== 'number' || typeof height !== 'number') return;
        const { width: oldWidth, height: oldHeight } = this.getState();
        // A repeated size sets no state and so causes no render.
        if (width !== oldWidth || height !== oldHeight) this.setState({ width, height });
      }

      /** Links open outside: the page itself never goes anywhere. */
      onShouldStartLoadWithRequest({ url }: { url?: string }): boolean {
        // True lets the frame go on. That is needed for requests without an address and for about:
        // and data: ones, which are not links to open outside.
        if (!url || /^(about|data):/i.test(url)) return true;
        const address = url.replace(/^(https?:|tel:)\/*/i, '$1//');
        // Not awaited, since the frame needs its answer at once.
        void this.attempt('openLink', () => links.openURL(address));
        return false;
      }

      renderAsHtml(): ReactNode {
        // With autoHeight the measured height is given after the caller's style. The frame takes
        // the focus only when the page's content has a link, so that Tab does not stop at a text
        // without one.
        const { autoHeight, scrollEnabled, style, className } = this.props;
        return (
          <ContainerView
            className={[this.getRootClassName(null, 'contentWrapper'), className].filter(Boolean).join(' ')}
            style={this.style('webviewContainer', style, autoHeight && { height: this.state.height })}
            testID={this.props.testID}
          >
            <ContainerView style={this.style('webview')}>
              <WebView
                source={{ html: this._getDocument() }}
                title={this.langTerm('text')}
                ref={this.captureReference<WebView>('webview')}
                onLoad={this._onPageLoad}
                // A view as high as its content has nothing to scroll.
                scrollEnabled={autoHeight || scrollEnabled === true}
                focusable={/<a\s/.test(this._getPage().content)}
                onMessage={this.onMessage}
                onShouldStartLoadWithRequest={this.onShouldStartLoadWithRequest}
              />
            </ContainerView>
          </ContainerView>
        );
      }

      /**
       * The text is handed over unfilled and uncleaned, so a !!NAME!! in it is not replaced here.
       */
      renderAsText(): ReactNode {
        const { style, className, text, testID } = this.props;
        return (
          <ContainerView className={className} style={this.style('textContainer', style)} testID={testID}>
            <AdvancedText style={this.style('textViewStyle')}>{text}</AdvancedText>
          </ContainerView>
        );
      }

      override render() {
        // An empty text counts as none and leads to the page.
        return this.props.text ? this.renderAsText() : this.renderAsHtml();
      }
    },
);
export type VerbiageView = InstanceType<typeof VerbiageView>;
