import type { RouteDeclaration, SideMenuArguments, SideMenuItem } from '@/navigation';

/** While people enrol, the menu offers them nothing that needs a finished account. */
export const ENROLMENT = /enrollment|intake|notSupported/i;

/** An entry of the side menu outside the enrolment, for those whom the function gives one. */
export const sideMenuItem =
  (choose: (args: SideMenuArguments) => SideMenuItem | false): RouteDeclaration['sideMenuItem'] =>
  (args) =>
    !args.isFlow(ENROLMENT) && choose(args);

/** An entry for staff who see patients. */
export const staffMenuItem = (item: SideMenuItem) =>
  sideMenuItem(({ isPatient, isScheduler, isAdvocate }) => !isPatient && !isScheduler && !isAdvocate && item);
