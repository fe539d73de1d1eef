import type { ComponentType } from 'react';

interface Parts {
  AvailabilitySwitch: ComponentType<{
    theme?: 'header' | 'available';
    showCaption?: boolean;
    showAvatar?: boolean;
  }>;
  ExpressRoomButton: ComponentType<{ isMobile?: boolean }>;
}

/** What the chrome shows of visits, people and practices. It is left out until its own folder is there. */
export const chromeParts: Partial<Parts> = Object.assign(
  {},
  ...Object.values(
    import.meta.glob('../*/{availability-switch,express-room-button}.tsx', {
      eager: true,
    }),
  ),
);
