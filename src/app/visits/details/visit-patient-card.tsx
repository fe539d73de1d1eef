import type { ReactNode } from 'react';
import { UserCard, type UserCardProps } from '@/app/people';
import { componentFactory, type ResolveContext, type Values } from '@/framework';
import type { User, Visit } from '@/store';

interface VisitPatientCardProps extends Pick<UserCardProps, 'layout' | 'style'> {
  visit: Visit;
}

/** Whose visit it is, in the dialogs that change it: a wrong patient must be noticed there. */
export const VisitPatientCard = componentFactory(
  'VisitPatientCard',
  ({ Parent }) =>
    class VisitPatientCard extends Parent<VisitPatientCardProps, { patient?: User }> {
      override resolveState(context: ResolveContext<VisitPatientCardProps>): Values {
        const { state, selectors, props } = context;
        return {
          ...super.resolveState(context),
          ...this.own({ patient: selectors.getVisitPatient(state, props.visit) }),
        };
      }

      override render(): ReactNode {
        const { layout, style } = this.props;
        return <UserCard user={this.state.patient} size="small" layout={layout} style={style} />;
      }
    },
);
