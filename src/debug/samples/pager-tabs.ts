/**
 * Supplies four sample tabs, each pairing an icon name with a caption and a colour name.
 */
export const TEST_PAGER_TABS = [
  { icon: 'fal-fa-camera', caption: 'Test 1', color: 'red' },
  { icon: 'fal-fa-star', caption: 'Test 2', color: 'green' },
  { icon: 'fal-fa-stethoscope', caption: 'Test Something 2', color: 'blue' },
  { icon: 'fal-fa-heartbeat', caption: 'This is a test caption', color: 'yellow' },
];
