/*
 * Shows a practice's text either as plain text or as an HTML page built for a web view. For HTML,
 * the placeholders are filled from the store, the props and the theme, the markup goes through
 * cleanMarkup, and the result is wrapped with its style rules into one document. That document is
 * cached by its inputs, so a render does not reload it. With autoHeight a script in the page posts
 * its size back, and onMessage turns that into the container's height. Links are stopped in the
 * page and opened outside.
 */
import type { ReactNode } from 'react';
import {
  componentFactory,
  generateFontStyleTag,
  generateStyleSheetFromStyles,
  getRarezeIconFontFamily,
  glyphMap,
  type ResolveContext,
  type Style,
  type StyleInput,
} from '../../../framework';
import { links, WebView } from '../../../platform';
import type { Practice, User, VisitType } from '../../../store';
import { digest, get, noe } from '../../../utils';
import { AdvancedText } from '../advanced-text/advanced-text';
import { ContainerView } from '../container-view/container-view';
import { cleanMarkup, type DOMInterceptor } from './clean-markup';
import { getHeightScript } from './height-script';
import { getBaseRules, getIconRules, getThemeRules, type PageRules } from './page-rules';
import { getTemplateFunctions, type TemplateSource, toTemplateData } from './template-functions';
import { fillTemplate, type TemplateData } from './verbiage-template';
import { verbiageViewStyles } from './verbiage-view-styles';

export interface VerbiageViewProps {
  /** HTML that a practice wrote. */
  verbiage?: string | null;
  /** In place of an empty one. */
  alternateText?: string | null;
  /** Shown as it is, without a page of its own. */
  text?: string | null;
  /**
   * The last member admits other names while editors still suggest the four listed. Without a
   * theme, default is used.
   */
  theme?: 'default' | 'auth' | 'help' | 'text' | (string & {});
  /** As high as the content. */
  autoHeight?: boolean;
  scrollEnabled?: boolean;
  /** Laid over the page's own rules, by selector. */
  webviewCSS?: PageRules;
  /** Rules for what lies in the page's outermost elements. */
  bodyStyle?: PageRules;
  /** Values that the text may name. */
  data?: Readonly<Record<string, unknown>>;
  /**
   * Called with the view as its this, and part of the page's cache key.
   */
  domInterceptor?: DOMInterceptor;
  style?: StyleInput;
  className?: string;
}

/**
 * Apart from width and height, the values here take part in the page's cache key, so a new field
 * in this state can cause the page to be built again.
 */
interface VerbiageViewState {
  currentUser?: User;
  currentPractice?: Practice;
  currentPatient?: User;
  currentVisitType?: VisitType;
  /** Of the page inside. */
  width: number;
  height: number;
}

/**
 * Serves as both id and class: the height script finds the element by id, the style rules by
 * class.
 */
const WRAPPER = 'rarezeAppVerbiageViewContentWrapperDiv';
/**
 * The height an autoHeight view is given until its page has reported a size.
 */
const INITIAL_HEIGHT = 45;
const DEFAULT_SUPPORT_SITE = 'https://support.rareze.com';

const iconFont = getRarezeIconFontFamily();
/**
 * Worked out once when the module loads and shared by the views; a font without a glyph map gives
 * no glyphs.
 */
const iconRules = getIconRules(glyphMap[iconFont] ?? {}, iconFont);

/** A practice's own text, with its markup, in a page that can reach nothing of the application. */
export const VerbiageView = componentFactory(
  'VerbiageView',
  ({ Parent }) =>
    class VerbiageView extends Parent<VerbiageViewProps, VerbiageViewState> {
      static override styleSheet = verbiageViewStyles;

      override resolveState(context: ResolveContext<VerbiageViewProps>) {
        // The store's state may be absent; the selectors are then not called and the four values
        // stay empty.
        const { state, selectors } = context;
        return {
          ...super.resolveState(context),
          ...this.getState({ width: this.styleProp<number>('APP_WIDTH', 0), height: INITIAL_HEIGHT }),
          // Each is named in texts: when one changes, the old one must not stay on the screen.
          currentUser: state && selectors.getCurrentUser(state),
          currentPractice: state && selectors.getCurrentPractice(state),
          currentPatient: state && selectors.getCurrentVisitPatient(state),
          currentVisitType: state && selectors.getCurrentVisitType(state),
        };
      }

      // ------------------------------------------------------------ the text

      _getSupportSite(): string {
        return get(this.getConfigManager()?.getConfig(), 'supportSite', DEFAULT_SUPPORT_SITE);
      }

      /** What a text names as !!NAME!!; with _ENCODED after the name, as a part of an address. */
      getTemplateData(): TemplateData {
        const { currentPatient, currentVisitType } = this.getState();
        const site = this._getSupportSite();
        const data: Record<string, unknown> = {
          CURRENT_PATIENT_ID: currentPatient?.id ?? 0,
          CURRENT_PATIENT_FULL_NAME: currentPatient?.full_name || 'Patient',
          CURRENT_VISIT_TYPE_NAME: currentVisitType?.name || 'General',
          TICKET_URL: `${site}?ticket=1`,
          KNOWLEDGEBASE_URL: site,
        };
        // A full name of Ada King also yields CURRENT_PATIENT_FULL_NAME_ENCODED with the value
        // Ada%20King. Values that noe takes for empty get no encoded twin.
        const encoded = Object.entries(data)
          .filter(([, value]) => !noe(value))
          .map(([name, value]) => [`${name}_ENCODED`, encodeURIComponent(String(value))]);
        return { ...data, ...Object.fromEntries(encoded) };
      }

      /**
       * Offers only the values of the !!NAME!! form; the brace data is empty here, unlike in
       * sanitizeHTML.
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
        // Without a layout context this becomes the text UNDEFINED, which is not MODAL, so the
        // ordinary padding applies below.
        const masterContext = String(this.context.currentMasterLayoutContext).toUpperCase();
        const site = this._getSupportSite();
        // Later spreads win: the view's own data replaces a theme value of the same name, and the
        // fixed names and template functions replace both. TICKET_URL differs from the one in
        // getTemplateData, so the notation used in a text decides which address it gets.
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
        // Filling comes before cleanMarkup, so markup that arrives inside a value passes through
        // it as well.
        const filled = fillTemplate(html, this.getTemplateData(), this._getBraceData());
        const { domInterceptor } = this.props;
        return cleanMarkup(filled, this.isMobilePlatform ? '_system' : undefined, domInterceptor?.bind(this));
      }

      // ------------------------------------------------------------ the page

      _look(...names: string[]): Style {
        // Handed to the rule builders as a bare function, so it relies on being bound to the
        // instance, as onMessage does.
        return this.rawStyle(names);
      }

      /**
       * Later rules replace earlier ones by whole selector, not by property: an extra rule for p
       * that sets only a colour drops the other base declarations for p. Null extras are skipped.
       * The object from getBaseRules is written to, so it has to be a new one for each call.
       */
      getDefaultCSS(...extra: (PageRules | null | undefined)[]): PageRules {
        const theme = this.getTheme()!.getThemeProperties();
        return Object.assign(getBaseRules(theme, this._look), iconRules, ...extra);
      }

      getThemeCSS(name: string, ...extra: (PageRules | null | undefined)[]): PageRules {
        const theme = this.getTheme()!.getThemeProperties();
        // The theme's rules come first among the extras, so a caller's webviewCSS wins over them,
        // and they win over the base and icon rules.
        return this.getDefaultCSS(getThemeRules(name, theme, this._look, this.isMobileView), ...extra);
      }

      _makePage(): string {
        const { verbiage, alternateText, theme, webviewCSS, bodyStyle, autoHeight } = this.props;
        // The alternate text takes the same way through filling and cleanMarkup as the verbiage.
        // With neither, the page is still built, with nothing in it.
        const clean = this.sanitizeHTML((noe(verbiage) ? alternateText : verbiage) ?? '');
        // The class comes from the text itself, so equal texts get equal class names and the rules
        // below are scoped to this content.
        const pageClass = `rarezeAppVerbiageView_${digest(clean).toUpperCase()}`;
        const wrapper = `.${WRAPPER}.${pageClass}`;
        // The wrapper's rule must stay first: the style tag puts html,body, directly before the
        // joined rules, and so extends this first selector to the whole page. The body rules come
        // last, and so win over earlier ones of equal weight.
        const css = [
          `${wrapper}{padding:0;margin:0;border-width:0;overflow-x:hidden;overflow-y:auto;}`,
          generateStyleSheetFromStyles(this.getThemeCSS(theme || 'default', webviewCSS), `.${pageClass}`),
          bodyStyle && generateStyleSheetFromStyles(bodyStyle, `html,body,${wrapper}`),
        ];
        // A closing html, body or div tag marks text that brings its own block. A bare paragraph
        // does not match and gets a div around it.
        const isWhole = /<\s*\/\s*(html|body|div)\s*>/.test(clean);
        const content = isWhole ? clean : `<div style="display:block;overflow:hidden;">${clean}</div>`;
        // Without autoHeight the script is empty, so the page sends no size.
        return [
          '<!DOCTYPE html><html><head>',
          '<meta name="viewport" content="width=device-width, initial-scale=1">',
          `<style type="text/css">html,body,${css.filter(Boolean).join(' ')}</style>`,
          generateFontStyleTag(),
          `</head><body><div id="${WRAPPER}" class="${WRAPPER} ${pageClass}">${content}</div>`,
          `<script>${autoHeight ? getHeightScript(WRAPPER) : ''}</script></body></html>`,
        ].join('');
      }

      /** The page stays while nothing in it changes: to load it anew would make it flicker. */
      _getPage(): string {
        const { verbiage, alternateText, theme, webviewCSS, bodyStyle, autoHeight, data, domInterceptor } =
          this.props;
        // The size must stay out of the key: each report from the page would otherwise build a new
        // page, which would load and report again.
        const { width, height, ...state } = this.getState();
        // The callback ignores its arguments; they serve only as the key. A further prop or state
        // value read in _makePage has to be listed here too, or its changes would not reach the
        // screen.
        return this.memoizeWithCacheID(
          '_page',
          (..._inputs: unknown[]) => this._makePage(),
          verbiage,
          alternateText,
          theme,
          webviewCSS,
          bodyStyle,
          autoHeight,
          data,
          domInterceptor,
          this.context.currentMasterLayoutContext,
          this.getTheme()?.getThemeProperties(),
          ...Object.values(state),
        );
      }

      // ------------------------------------------------------------ what the page tells

      onMessage({ nativeEvent: { data } }: { nativeEvent: { data: string } }): void {
        let size: { width?: unknown; height?: unknown } | null;
        try {
          // Messages that are not JSON are ignored, since the page may post other things than its
          // size.
          size = JSON.parse(data);
        } catch {
          return;
        }
        // The text null is valid JSON and parses to null, hence the fallback before the fields are
        // taken.
        const { width, height } = size ?? {};
        // Both have to be numbers: a height sent as the string "45" is dropped and the old size
        // stays.
        if (typeof width !== 'number' || typeof height !== 'number') return;
        const { width: oldWidth, height: oldHeight } = this.getState();
        // A report of the size already held causes no new render.
        if (width !== oldWidth || height !== oldHeight) this.setState({ width, height });
      }

      /** Links open outside: the page itself never goes anywhere. */
      onShouldStartLoadWithRequest({ url }: { url?: string }): boolean {
        // The page's own document loads under such an address, or with none, and has to be let
        // through or nothing would show.
        if (!url || /^(about|data):/i.test(url)) return true;
        const address = url.replace(/^(https?:|tel:)\/*/i, '$1//');
        // Not awaited: the page gets its refusal at once, and a failure to open the link shows
        // later as a toast.
        links.openURL(address).catch((error) => this.showToastError(error));
        return false;
      }

      renderAsHtml(): ReactNode {
        // Only with autoHeight does the reported height reach the container; otherwise its height
        // is left to the styles.
        const { autoHeight, scrollEnabled, style, className } = this.props;
        return (
          <ContainerView
            className={[this.getRootClassName(null, 'contentWrapper'), className].filter(Boolean).join(' ')}
            style={this.style('webviewContainer', style, autoHeight && { height: this.getState('height') })}
            testID={this.props.testID}
          >
            <ContainerView style={this.style('webview')}>
              <WebView
                source={{ html: this._getPage() }}
                // With its content's height there is nothing to scroll.
                scrollEnabled={autoHeight || scrollEnabled === true}
                onMessage={this.onMessage}
                onShouldStartLoadWithRequest={this.onShouldStartLoadWithRequest}
              />
            </ContainerView>
          </ContainerView>
        );
      }

      /**
       * No placeholders are filled here and no page is built, so the text's own markup and
       * !!NAME!! marks are not interpreted by this view.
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
        // When both are given, text wins and the verbiage is not processed.
        return this.props.text ? this.renderAsText() : this.renderAsHtml();
      }
    },
);
/**
 * Lets other code type a reference to the view by the component's own name.
 */
export type VerbiageView = InstanceType<typeof VerbiageView>;
