import type { ComponentType } from 'react';
import type { StyleInput } from '@/framework';

interface Parts {
  AvailabilitySwitch: ComponentType<{
    theme?: 'header' | 'available';
    showCaption?: boolean;
    showAvatar?: boolean;
  }>;
  ExpressRoomButton: ComponentType<{ isMobile?: boolean }>;
  RequestVisitButton: ComponentType<{ style?: StyleInput; onPress?(args: { event: unknown }): unknown }>;
  VideoSettingsModal: ComponentType;
}

/** What the chrome shows of visits, people and practices. It is left out until its own folder is there. */
export const chromeParts: Partial<Parts> = Object.assign(
  {},
  ...Object.values(
    import.meta.glob('../*/{availability-switch,express-room-button,request-visit-button}.tsx', {
      eager: true,
    }),
  ),
);
