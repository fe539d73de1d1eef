import { Component } from 'react';
import { network } from './network';
import { fromWireAddress, toWireAddress } from './page';
import { listen } from './signal';
import { FRAME_NAME } from './web-view-frame';
import { type PageMessage, prepareHTML } from './web-view-page';
import { getWindow } from './window';

/**
 * `html` is a page of its own without an address: it can't reach the application, its storage or its cookies, and
 * its links are told to `onShouldStartLoadWithRequest` but never followed in place.
 * `uri` loads a page of a service. Of pages under the application's own host every navigation can be refused;
 * what other hosts' pages do is hidden from a browser.
 */
export type WebViewSource = { html: string } | { uri: string };

export interface WebViewProps {
  source: WebViewSource;
  /** For screen readers. */
  title?: string;
  scrollEnabled?: boolean;
  /** False for a page that is only read: Tab passes it by. */
  focusable?: boolean;
  /** The source is a page of the application's own host, which may be asked for again to learn whether it came. */
  expectOwnPage?: boolean;
  /** A text that the page sent with `parent.postMessage(text, '*')`, and the address of that page. */
  onMessage?(event: { nativeEvent: { data: string; url: string } }): void;
  /** False keeps the page where it is. */
  onShouldStartLoadWithRequest?(request: { url: string }): boolean;
  onNavigationStateChange?(state: { url: string; loading: boolean }): void;
  /** The page is there and its scripts have run. */
  onLoad?(): void;
  onError?(event: { nativeEvent: { description: string } }): void;
}

const BLANK = 'about:blank';

/** A page inside the application; it fills the view around it. */
export class WebView extends Component<WebViewProps> {
  private frame: HTMLIFrameElement | null = null;
  private stopListening: (() => void) | undefined;
  private page?: { html: string; prepared: string };

  override componentDidMount() {
    this.stopListening = listen(getWindow(), 'message', (event) => this.onMessage(event as MessageEvent));
  }

  override componentWillUnmount() {
    this.stopListening?.();
  }

  /** The page gets the text as a "message" event of its window. */
  postMessage(text: string): void {
    const { source } = this.props;
    // Answers may hold secrets: whatever page came into the frame since, only the source's host hears them.
    const target = 'html' in source ? '*' : new URL(toWireAddress(source.uri)).origin;
    this.frame?.contentWindow?.postMessage(text, target);
  }

  /** Runs a script in a page of the own host; any other takes none and gives an error. */
  injectJavaScript(code: string): void {
    try {
      Reflect.get(this.frame!.contentWindow!, 'eval')(code);
    } catch (error) {
      this.fail(String(error));
    }
  }

  /** Follows the link that the page marks as its way back. False when it has none: a page on its way may have one. */
  goBack(): boolean {
    const document = this.frame && ownPageIn(this.frame)?.document;
    const link = document?.querySelector<HTMLElement>('a[rel=prev]');
    link?.click();
    return Boolean(link) || document?.URL === BLANK;
  }

  private fail(description: string) {
    this.props.onError?.({ nativeEvent: { description } });
  }

  private onMessage({ source, origin, data }: MessageEvent<string | PageMessage>) {
    const page = this.frame?.contentWindow;
    if (!page || source !== page) return;
    if (typeof data === 'string') {
      this.props.onMessage?.({ nativeEvent: { data, url: addressOfSender(page, origin) } });
    } else if (data?.webView === 'link' && typeof data.url === 'string') {
      this.props.onShouldStartLoadWithRequest?.({ url: fromWireAddress(data.url) });
    }
  }

  private setFrame = (frame: HTMLIFrameElement | null) => {
    this.frame = frame;
    if (!frame) return undefined;
    return 'html' in this.props.source ? this.keepPage(frame) : this.watchPage(frame, this.props.source.uri);
  };

  /** A script may have led the frame away from its page: the page comes back. */
  private keepPage(frame: HTMLIFrameElement) {
    let loaded = false;
    return listen(frame, 'load', () => {
      if (loaded) frame.srcdoc = `${frame.srcdoc}`;
      else this.props.onLoad?.();
      loaded = !loaded;
    });
  }

  private watchPage(frame: HTMLIFrameElement, uri: string) {
    let allowed = new URL(toWireAddress(uri), window.location.href).href;
    let current = '';
    let watched: Window['navigation'] | undefined;

    const mayLoad = (address: string) => {
      if (address === allowed || address === BLANK) return true;
      if (this.props.onShouldStartLoadWithRequest?.({ url: fromWireAddress(address) }) === false)
        return false;
      allowed = address;
      return true;
    };
    const report = (loading: boolean) =>
      this.props.onNavigationStateChange?.({ url: fromWireAddress(current), loading });

    // There is no event for "another document begins", and the page's own scripts may lead on at once.
    const look = () => {
      const page = ownPageIn(frame);
      if (!page || page.location.href === BLANK || page.navigation === watched) return;
      watched = page.navigation;
      // A redirect of the server comes without a question.
      if (!mayLoad(page.location.href)) {
        page.stop();
        page.location.replace(BLANK);
        return;
      }
      current = page.location.href;
      report(true);
      keepInFrame(page);
      page.navigation.addEventListener('navigate', (event) => {
        if (event.destination.sameDocument || event.downloadRequest !== null) return;
        if (!mayLoad(event.destination.url)) event.preventDefault();
      });
      page.navigation.addEventListener('currententrychange', () => {
        current = page.location.href;
        allowed = current;
        report(false);
      });
    };
    const timer = setInterval(look, 15);
    const stop = listen(frame, 'load', () => {
      look();
      const page = ownPageIn(frame);
      if (page?.location.href === BLANK) return;
      // Of another host's page no more is known than where it was sent for, nor of one that didn't come.
      if (!page) current = allowed;
      if (!page && !network.getState().isConnected) return this.fail('The device is offline.');
      if (page && statusOf(page) >= 500) return this.fail('The service has failed.');
      if (!page && !watched && this.props.expectOwnPage) void this.failUnlessRedirected(allowed);
      report(false);
      this.props.onLoad?.();
    });
    return () => {
      clearInterval(timer);
      stop();
    };
  }

  /** From outside, the browser's own error page looks like another host's page. */
  private async failUnlessRedirected(address: string) {
    const answer = await fetch(address, { method: 'HEAD', redirect: 'manual' }).catch(() => undefined);
    if (answer?.type !== 'opaqueredirect') this.fail('The page did not come.');
  }

  /** A page with its fonts is near a megabyte: each render must not make, and keep, another copy. */
  private prepare(html: string): string {
    if (this.page?.html !== html) this.page = { html, prepared: prepareHTML(html) };
    return this.page.prepared;
  }

  override render() {
    const { source, title, scrollEnabled = true, focusable } = this.props;
    const isPage = 'html' in source;
    return (
      <iframe
        key={isPage ? source.html : source.uri}
        ref={this.setFrame}
        name={FRAME_NAME}
        title={title}
        tabIndex={focusable === false ? -1 : undefined}
        {...(isPage ? { srcDoc: this.prepare(source.html) } : { src: toWireAddress(source.uri) })}
        sandbox={
          isPage
            ? 'allow-scripts'
            : 'allow-scripts allow-same-origin allow-forms allow-modals allow-downloads'
        }
        allow={isPage ? '' : 'camera; microphone; geolocation; autoplay; fullscreen; clipboard-write'}
        referrerPolicy="no-referrer"
        scrolling={scrollEnabled ? undefined : 'no'}
        style={{ display: 'block', flex: 1, width: '100%', height: '100%', border: 0 }}
      />
    );
  }
}

/** The frame's window, when the page in it is one of the application's own host. */
function ownPageIn(frame: HTMLIFrameElement): Window | undefined {
  try {
    return frame.contentWindow?.location.href ? frame.contentWindow : undefined;
  } catch {
    return undefined;
  }
}

function statusOf(page: Window): number {
  const [load] = page.performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return load?.responseStatus ?? 0;
}

function addressOfSender(page: Window, origin: string): string {
  if (origin === 'null') return BLANK;
  if (origin !== window.location.origin) return `${origin}/`;
  try {
    return fromWireAddress(page.location.href);
  } catch {
    return BLANK;
  }
}

/** What asks for a window of its own loads in the same frame. */
function keepInFrame(page: Window) {
  page.open = (address = BLANK) => {
    page.location.href = String(address);
    return page;
  };
  page.addEventListener(
    'click',
    (event) => {
      const link = (event.target as Element | null)?.closest?.('a[target]');
      link?.removeAttribute('target');
    },
    true,
  );
}
