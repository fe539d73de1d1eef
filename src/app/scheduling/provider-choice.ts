import { isSchedulerUser, isVisitManagerUser, type Practice, type User } from '@/store';

/** Whether the practice lets them choose whose appointments show. */
export const choosesAppointments = (user: User | undefined, practice: Practice | undefined) =>
  isSchedulerUser(user) || isVisitManagerUser(user) || Boolean(practice?.allow_scheduling_provider_search);
