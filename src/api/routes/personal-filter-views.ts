import type { PersonalFilterView } from '@/store';
import { type ID, mainRoute, path } from '../engines';
import { mutateFastJSONResponse } from '../normalise';

interface CreateProps {
  practiceID: ID;
  userID: ID;
  name: string;
  data: PersonalFilterView['data'];
  /** The area of the screen that it filters, such as "waiting_room". */
  area: string;
  default?: boolean | null;
}

export const createPersonalFilterView = mainRoute({
  require: ['practiceID', 'userID', 'name', 'data', 'area'],
  request: ({ practiceID, userID, name, data, area, default: isDefault }: CreateProps) => ({
    method: 'POST',
    url: path`/personal_filter_views`,
    API_VERSION: 3,
    data: { practice_id: practiceID, user_id: userID, name, data, area, default: Boolean(isDefault) },
  }),
  mutator: mutateFastJSONResponse,
});

export const getPersonalFilterView = mainRoute({
  require: ['personalFilterViewID'],
  request: ({ personalFilterViewID }: { personalFilterViewID: ID }) => ({
    url: path`/personal_filter_views/${personalFilterViewID}`,
    API_VERSION: 3,
  }),
  mutator: mutateFastJSONResponse,
});

export const getPersonalFilterViews = mainRoute({
  require: ['practiceID'],
  request: ({ practiceID }: { practiceID: ID }) => ({
    url: path`/personal_filter_views`,
    API_VERSION: 3,
    data: { practice_id: practiceID },
  }),
  mutator: mutateFastJSONResponse,
});

type UpdateProps = { personalFilterViewID: ID } & Partial<
  Pick<PersonalFilterView, 'name' | 'data' | 'area' | 'default'>
>;

/** Takes the default mark off a view that comes without it. */
export const updatePersonalFilterView = mainRoute({
  require: ['personalFilterViewID'],
  request: ({ personalFilterViewID, name, data, area, default: isDefault }: UpdateProps) => ({
    method: 'PUT',
    url: path`/personal_filter_views/${personalFilterViewID}`,
    API_VERSION: 3,
    data: { name, data, area, default: Boolean(isDefault) },
  }),
  mutator: mutateFastJSONResponse,
});

export const deletePersonalFilterView = mainRoute({
  require: ['personalFilterViewID'],
  request: ({ personalFilterViewID }: { personalFilterViewID: ID }) => ({
    method: 'DELETE',
    url: path`/personal_filter_views/${personalFilterViewID}`,
    API_VERSION: 3,
  }),
});
