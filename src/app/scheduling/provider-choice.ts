import { isOwnerUser, isSchedulerUser, isVisitManagerUser, type Practice, type User } from '@/store';

/** Whether the practice lets them choose whose appointments show. */
export const choosesAppointments = (user: User | undefined, practice: Practice | undefined) =>
  isSchedulerUser(user) || isVisitManagerUser(user) || Boolean(practice?.allow_scheduling_provider_search);

/** Whether the practice lets them choose whose availability shows. */
export const choosesSchedule = (user: User | undefined, practice: Practice | undefined) =>
  isOwnerUser(user) || Boolean(practice?.allow_availability_provider_search);
