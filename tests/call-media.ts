// What a browser really captures, sends and shows in a call, seen from below the application.
import type { Page } from 'playwright-core';

/**
 * The lists only grow: closed connections and ended tracks stay in them, so readers have to filter
 * by state.
 */
declare global {
  /** Everything of a call that the page has ever opened. */
  var opened: { connections: RTCPeerConnection[]; devices: MediaStreamTrack[]; sockets: WebSocket[] };
}

/** Takes effect in the pages that load next. */
export async function watchMedia(page: Page): Promise<void> {
  // The script runs before the page's own, so the application finds the replaced constructors and
  // functions at its first use of them.
  await page.addInitScript(() => {
    globalThis.opened = { connections: [], devices: [], sockets: [] };
    globalThis.RTCPeerConnection = new Proxy(RTCPeerConnection, {
      construct(Target, [configuration]) {
        opened.connections.push(new Target(configuration));
        return opened.connections.at(-1)!;
      },
    });
    globalThis.WebSocket = new Proxy(WebSocket, {
      construct(Target, [address, protocols]) {
        const socket = new Target(address, protocols);
        // Other sockets of the page work as usual but are not counted.
        if (socket.url.endsWith('/room')) opened.sockets.push(socket);
        return socket;
      },
    });
    for (const name of ['getUserMedia', 'getDisplayMedia'] as const) {
      // Bound, because the method is later called without its object. A page without mediaDevices
      // gives undefined here and is left as it is.
      const open = navigator.mediaDevices?.[name].bind(navigator.mediaDevices);
      if (!open) continue;
      navigator.mediaDevices[name] = async (constraints) => {
        const stream = await open(constraints);
        opened.devices.push(...stream.getTracks());
        return stream;
      };
    }
  });
}

/** The sums are over the connections that are open now. */
export const readMedia = (page: Page) =>
  page.evaluate(async () => {
    const connections = opened.connections.filter(({ signalingState }) => signalingState !== 'closed');
    const media = {
      framesDecoded: 0,
      audioEnergy: 0,
      bytesSent: { audio: 0, video: 0 },
      liveSenders: { audio: 0, video: 0 },
      liveDevices: opened.devices.filter(({ readyState }) => readyState === 'live').length,
      openConnections: connections.length,
      openSockets: opened.sockets.filter(({ readyState }) => readyState <= WebSocket.OPEN).length,
    };
    for (const connection of connections) {
      for (const { track } of connection.getSenders()) {
        // A track that is only disabled is still live; it stops counting when it is stopped or
        // taken off its sender.
        if (track?.readyState === 'live') media.liveSenders[track.kind === 'audio' ? 'audio' : 'video'] += 1;
      }
      for (const entry of (await connection.getStats()).values()) {
        if (entry.type === 'outbound-rtp')
          media.bytesSent[entry.kind === 'audio' ? 'audio' : 'video'] += entry.bytesSent;
        if (entry.type !== 'inbound-rtp') continue;
        // Entries for sound may have no framesDecoded, which would turn the sum into NaN.
        media.framesDecoded += entry.framesDecoded ?? 0;
        media.audioEnergy += entry.totalAudioEnergy ?? 0;
      }
    }
    return media;
  });

/** Waits until the page shows that person's picture, or its own, and the picture has changed a few times. */
export async function expectMovingPicture(page: Page, who: number | 'self'): Promise<void> {
  // The underscore ends the number, so that 17 does not find the video of 171.
  const selector = who === 'self' ? 'video[data-identity=self]' : `video[data-identity^="${who}_"]`;
  // The set lives in the page and is handed to each poll, so pictures add up between them.
  const seen = await page.evaluateHandle(() => new Set<string>());
  await page.waitForFunction(
    ([wanted, pictures]) => {
      const video = [...document.querySelectorAll<HTMLVideoElement>(wanted)].find(
        (one) => one.videoWidth > 0 && one.clientHeight > 0 && one.checkVisibility({ opacityProperty: true }),
      );
      if (!video) return false;
      const canvas = Object.assign(document.createElement('canvas'), { width: 48, height: 36 });
      canvas.getContext('2d')!.drawImage(video, 0, 0, canvas.width, canvas.height);
      // More than three means four different pictures; a frozen or black video adds the same one
      // each time and runs into the timeout.
      return pictures.add(canvas.toDataURL()).size > 3;
    },
    [selector, seen] as const,
    { polling: 100 },
  );
}
