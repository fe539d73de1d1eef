/*
 * Shows the patient of a given visit as a small card. The caller passes only the visit: the
 * patient is looked up in the store.
 */
import type { ReactNode } from 'react';
import { UserCard, type UserCardProps } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { User, Visit } from '@/store';

interface VisitPatientCardProps extends Pick<UserCardProps, 'style'> {
  visit: Visit;
}

/** Whose visit it is, in the dialogs that change it: a wrong patient must be noticed there. */
export const VisitPatientCard = componentFactory(
  'VisitPatientCard',
  ({ Parent }) =>
    class VisitPatientCard extends Parent<VisitPatientCardProps, { patient?: User }> {
      override resolveState(context: ResolveContext<VisitPatientCardProps>): Values {
        const { state, selectors, props } = context;
        // `patient` is undefined when the store finds nobody for the visit. The card is drawn even
        // then, and gets no user.
        return this.own(super.resolveState(context), {
          patient: selectors.getVisitPatient(state, props.visit),
        });
      }

      override render(): ReactNode {
        return <UserCard user={this.state.patient} size="small" style={this.props.style} />;
      }
    },
);
