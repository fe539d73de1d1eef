/*
 * Shows toasts, number badges, drawers and the test account frame as gallery sections. Each
 * section pairs a title with a map from example captions to functions that return what to draw.
 * The toast samples serve two examples: one draws them directly in the page, the other hands the
 * records to the application, which shows them over the page. The drawer and test mode examples
 * keep a local flag, which the shown component's own callback sets back.
 */
import { useState } from 'react';
import { TestModeOverlay, Toast } from '@/app/chrome';
import {
  Button,
  Drawer,
  type DrawerProps,
  NotificationExclamationBubble,
  NotificationNumberBubble,
} from '@/app/kit';
import { type Toast as ToastRecord, View } from '@/framework';
import type { GallerySection } from '../catalogue';
import { useApplication } from '../use-application';

/**
 * Order and texts matter here. The first four entries need different types, because the buttons
 * use the type as key and caption, and all messages must differ, because the list in the page is
 * keyed by message.
 */
const TOASTS: ToastRecord[] = [
  { type: 'success', message: 'Your visit was requested' },
  { type: 'info', message: 'Dr. Amelia Hart is with another patient. You are next' },
  {
    type: 'warning',
    message: 'Your connection is weak',
    action: { caption: 'Call by phone' },
  },
  {
    type: 'error',
    message: 'We could not reach the service. Check your connection and try again.',
    action: { caption: 'Try again' },
  },
  { type: 'error', message: 'A press anywhere on this one does it', action: { button: false } },
  { type: 'issue', message: 'There is an issue with your card' },
];

/**
 * Stops after four records, since the fifth would repeat the type 'error' and so the key. The
 * promise of pushToast is discarded with void, so nothing here waits for the toast to go.
 */
function ToastButtons() {
  const app = useApplication();
  return TOASTS.slice(0, 4).map((toast) => (
    <Button key={toast.type} theme="white" caption={toast.type} onPress={() => void app.pushToast(toast)} />
  ));
}

export const toasts: GallerySection = {
  title: 'Toasts',
  examples: {
    'In the page': () => (
      <View style={{ flexGrow: 1, flexBasis: '100%', gap: 8 }}>
        {TOASTS.map((toast) => (
          <Toast key={String(toast.message)} {...toast} />
        ))}
      </View>
    ),
    'Over the page: a success goes by itself': () => <ToastButtons />,
  },
};

export const badges: GallerySection = {
  title: 'Badges',
  examples: {
    // The counts sit around a change in length: 9 and 10 without a limit, 99 and 100 with two
    // digits, and 4321 against three.
    Badges: () => (
      <>
        <NotificationExclamationBubble />
        {[1, 9, 10].map((count) => (
          <NotificationNumberBubble key={count} count={count} />
        ))}
        {[7, 99, 100].map((count) => (
          <NotificationNumberBubble key={count} count={count} maxDigits={2} />
        ))}
        <NotificationNumberBubble count={4321} maxDigits={3} />
      </>
    ),
  },
};

/**
 * The caller's props are spread first, so visible and onHidden from this component win over any
 * passed in. The Close button and the drawer's own hiding both end in the same flag, which lets
 * Open work again afterwards.
 */
function SampleDrawer(props: DrawerProps) {
  const [isShown, setShown] = useState(false);
  return (
    <View style={{ flexGrow: 1, flexBasis: '100%', height: 240 }}>
      <Button theme="white" caption="Open" onPress={() => setShown(true)} />
      <Drawer {...props} visible={isShown} onHidden={() => setShown(false)}>
        <View style={{ flex: 1, padding: 24, backgroundColor: '#FFFFFF' }}>
          <Button theme="white" caption="Close" onPress={() => setShown(false)} />
        </View>
      </Drawer>
    </View>
  );
}

export const drawers: GallerySection = {
  title: 'Drawers',
  examples: {
    'From the side': () => <SampleDrawer overlay />,
    'From below': () => <SampleDrawer slideUp fullScreen />,
  },
};

export const testMode: GallerySection = {
  title: 'Test mode',
  examples: {
    'Frames the screen of a test account': () => {
      // This example calls a hook, so it must run while React renders. Hiding the overlay swaps in
      // a button that brings it back.
      const [isHidden, setHidden] = useState(false);
      return (
        <View style={{ width: 280, height: 160 }}>
          {isHidden ? (
            <Button theme="white" caption="Show it again" onPress={() => setHidden(false)} />
          ) : (
            <TestModeOverlay onHide={() => setHidden(true)} />
          )}
        </View>
      );
    },
  },
};
