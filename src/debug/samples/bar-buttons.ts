/** A group with one button on, a group that can be all off, a lone toggle and a plain button. */
export const TEST_BUTTON_BAR_BUTTONS = [
  { icon: 'fal-fa-camera', caption: 'Test 1', group: 'test' },
  { icon: 'fal-fa-star', caption: 'Test 2', group: 'test', toggled: true },
  { icon: 'fal-fa-stethoscope', caption: 'Test Something 2', group: 'test2', toggleable: true },
  { icon: 'fal-fa-user-circle', caption: 'Test Something 2', group: 'test2', toggleable: true },
  { icon: 'fal-fa-plus', caption: 'Test Something 2', toggleable: true },
  { icon: 'fal-fa-heartbeat', caption: 'This is a test caption' },
];
