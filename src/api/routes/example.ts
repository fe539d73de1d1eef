import { answers, getStatus, type ID, mainRoute, path } from '../engines';

/** Shows how a route is declared; goes when the first area has its routes. */
export const exampleRoutes = {
  signVisit: mainRoute({
    require: ['visitID'],
    request: ({ visitID }: { visitID: ID }) => ({ method: 'POST', url: path`/visits/${visitID}/sign` }),
    mutator: answers<{ signed_at: string }>(),
  }),

  // A hook runs another route by its declaration, so that its answer is typed: route.call(otherRoute, { … }).
  getVisitState: mainRoute({
    request: ({ visitID }: { visitID: ID; practiceID?: ID }) => ({
      url: path`/visits/${visitID}`,
      API_VERSION: 3,
    }),
    mutator: (body: { state?: string }) => body.state,
    beforeSuccess: async (state, route) => ({ state, practiceID: route.props.practiceID }),
    beforeError(failure, route) {
      if (getStatus(failure) !== 410) return;
      route.abort();
      return { state: 'gone' };
    },
  }),
};
