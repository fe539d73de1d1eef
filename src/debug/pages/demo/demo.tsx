import { pageInProgress } from '@/app/chrome';

/** One leads to the next, and the last back to the first. */
const pages = {
  ComponentDemoPage: 'Component Demo',
  ColorDemoPage: 'Color Demo',
  FieldDemoPage: 'Field Demo',
  IconDemoPage: 'Icon Demo',
  MiscDemoPage: 'Misc Demo',
};

const names = Object.keys(pages) as (keyof typeof pages)[];
for (const [index, name] of names.entries()) {
  pageInProgress(name, {
    demo: {
      area: 'demo',
      title: pages[name],
      authorizationRequired: false,
      firstInFlow: index === 0,
      next: { page: names[(index + 1) % names.length] },
    },
  });
}
