import { type ComponentProps, type Ref, useEffect, useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { FILL, Text, type ThemeProps, View } from '@/framework';
import { langTerm } from '@/language';
import { WebView } from '@/platform';

interface WebUIViewProps
  extends Pick<ComponentProps<typeof WebView>, 'onMessage' | 'onShouldStartLoadWithRequest'> {
  address: string;
  theme: ThemeProps;
  viewRef: Ref<WebView>;
}

const RETRY_MS = 3000;
const BEHIND = { ...FILL, zIndex: -1, justifyContent: 'center', gap: 20, padding: 20 } as const;

/** A page of the web UI. One that doesn't come is asked for again: there is no core to go back to. */
export function WebUIView({ address, theme, viewRef, ...handlers }: WebUIViewProps) {
  const [status, setStatus] = useState<'first' | 'failed' | 'again'>('first');
  useEffect(() => {
    if (status !== 'failed') return undefined;
    const timer = setTimeout(() => setStatus('again'), RETRY_MS);
    return () => clearTimeout(timer);
  }, [status]);

  return (
    <View style={{ flex: 1, backgroundColor: theme.BLACK_COLOR }}>
      {/* Shows through the web view until its page covers it. */}
      <View style={BEHIND}>
        <ActivityIndicator aria-hidden size="large" color={theme.MAIN_COLOR} />
        {status === 'failed' && (
          <Text
            role="alert"
            style={{
              fontFamily: theme.FONT_REGULAR.fontFamily,
              color: theme.WHITE_COLOR,
              fontSize: theme.FONT_SIZE_SMALL,
              textAlign: 'center',
            }}
          >
            {langTerm('service_does_not_answer')}
          </Text>
        )}
      </View>
      {status !== 'failed' && (
        <WebView
          ref={viewRef}
          source={{ uri: address }}
          title="Rareze"
          expectOwnPage
          onError={() => setStatus('failed')}
          {...handlers}
        />
      )}
    </View>
  );
}
