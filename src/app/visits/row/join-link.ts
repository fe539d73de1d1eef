/** The page at which a patient or a guest joins from a link. */
export const JOIN_PAGE_PATH = '/invitations/JoinVisitPage';
