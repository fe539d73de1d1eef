/*
 * Reads practices with their own texts and their current forms, and saves a practice together with
 * its address. Each route turns its props into a request and passes the answer through a mutator.
 * The two reads of practices then make a second call from `beforeSuccess`, for the custom
 * verbiages, and join these to the first answer. Saving chains in the same way: the practice goes
 * first, and an address with an id follows only when the practice came back.
 */
import type { Address, Practice } from '@/store';
import { answers, type ID, mainRoute, path } from '../engines';
import { mutateCustomVerbiages, mutateFastJSONResponse, mutatePracticeResponse } from '../normalise';
import { withCustomVerbiages } from './with-records';

interface GetPracticeProps {
  practiceID?: ID | null;
  /** Finds the practice before the sign-in. */
  practiceHandle?: string | null;
}

/** The practice is the answer's `practice`; there is none when the service knows no such practice. */
export const getPractice = mainRoute({
  // An id wins over a handle. `{ practiceID: 3, practiceHandle: 'x' }` asks for `/practices/3`
  // with the usual authorization; a search, with or without a handle, goes out without it.
  request({ practiceID, practiceHandle }: GetPracticeProps) {
    if (practiceID) return { url: path`/practices/${practiceID}`, API_VERSION: 3 };
    return {
      url: practiceHandle ? path`/practices/search/${practiceHandle}` : path`/practices/search`,
      API_VERSION: 3,
      needsAuthorization: false,
    };
  },
  mutator: mutatePracticeResponse,
  // The id comes from the answer and not from the props, because a search by handle learns it only
  // here. The second call therefore can't run beside the first.
  async beforeSuccess(answer, route) {
    if (!answer.practice) return answer;
    const texts = await route.call(getPracticeCustomVerbiages, { practiceID: answer.practice.id });
    return withCustomVerbiages(answer, texts);
  },
});

interface GetPracticesProps {
  practiceIDs: readonly ID[];
  /** Asks for the short form of the records. */
  lite?: boolean | null;
  paginate?: boolean | null;
  offset?: number | null;
  limit?: number | null;
  order_by?: string | null;
  order_dir?: string | null;
  name_search?: string | null;
}

export const getPracticesBulk = mainRoute({
  require: ['practiceIDs'],
  request: (props: GetPracticesProps) => ({
    method: 'PUT',
    url: path`/practices/bulk_show`,
    API_VERSION: 3,
    data: {
      ids: props.practiceIDs,
      lite: props.lite ?? false,
      paginate: props.paginate,
      offset: props.offset,
      limit: props.limit,
      order_by: props.order_by,
      order_dir: props.order_dir,
      name_search: props.name_search,
    },
  }),
  mutator: mutatePracticeResponse,
  async beforeSuccess(answer, route) {
    // Only the practices that came back are asked for their texts: when 1, 2 and 3 were wanted and
    // 1 and 3 were found, the second call carries [1, 3]. With none found there is no second call.
    const practiceIDs = (answer.data.practices ?? []).map(({ id }) => id);
    if (practiceIDs.length === 0) return answer;
    const texts = await route.call(getPracticeCustomVerbiagesBulkShow, { practiceIDs });
    return withCustomVerbiages(answer, texts);
  },
});

export const getPracticeCustomVerbiages = mainRoute({
  require: ['practiceID'],
  request: ({ practiceID }: { practiceID: ID }) => ({
    url: path`/practices/${practiceID}/practice_custom_verbiages`,
    API_VERSION: 3,
    needsAuthorization: false,
  }),
  mutator: mutateCustomVerbiages,
});

export const getPracticeCustomVerbiagesBulkShow = mainRoute({
  require: ['practiceIDs'],
  request: ({ practiceIDs }: { practiceIDs: readonly ID[] }) => ({
    method: 'PUT',
    url: path`/practice_custom_verbiages/bulk_show`,
    API_VERSION: 3,
    data: { practice_ids: practiceIDs },
  }),
  mutator: mutateCustomVerbiages,
});

/** The addresses that are no user's own are saved by their id. */
export const updateAddress = mainRoute({
  require: ['address.id'],
  request: ({ address }: { address: Address }) => ({
    method: 'PUT',
    url: path`/addresses/${address.id}`,
    data: { address },
  }),
  mutator: answers<Address>(),
});

export const getAddress = mainRoute({
  require: ['addressID'],
  request: ({ addressID }: { addressID: ID }) => ({ url: path`/addresses/${addressID}` }),
  mutator: answers<{ address?: Address }>(),
});

interface UpdatePracticeProps {
  practiceID: ID;
  /** The changed fields. */
  practice: Partial<Practice>;
  /** Saved too when it has an id. */
  address?: Partial<Address> | null;
}

export const updatePractice = mainRoute({
  require: ['practiceID', 'practice'],
  request: ({ practiceID, practice }: UpdatePracticeProps) => ({
    method: 'PUT',
    url: path`/practices/${practiceID}`,
    data: { practice },
  }),
  mutator: answers<{ practice?: Practice }>(),
  // Needs the practice in the answer before it touches the address, so a broken answer stops here
  // and leaves the address unsaved.
  async beforeSuccess({ practice }, route) {
    if (!practice) throw new Error('Error while updating practice: Server returned an invalid response');
    const { address } = route.props;
    // With `{ id: 3, line1: 'a' }` the result holds the address as the service saved it. Without
    // an id nothing is sent, and the given address is returned as it is; with no address at all,
    // the practice's own one is.
    const saved = address?.id && (await route.call(updateAddress, { address: address as Address }));
    return { practice, address: saved || address || practice.address };
  },
});

/**
 * Makes one route for each kind of form. `kind` is a step of the path: 'health_record_forms' for
 * practice 1 reads `/practices/1/health_record_forms/get_current`.
 */
const currentFormRoute = (kind: string) =>
  mainRoute({
    require: ['practiceID'],
    request: ({ practiceID }: { practiceID: ID }) => ({
      url: path`/practices/${practiceID}/${kind}/get_current`,
      API_VERSION: 3,
    }),
    mutator: mutateFastJSONResponse,
  });

export const getPracticeCurrentHealthRecordForm = currentFormRoute('health_record_forms');
export const getPracticeCurrentManualInsuranceForm = currentFormRoute('manual_insurance_forms');
export const getPracticeCurrentSupportedInsuranceForm = currentFormRoute('supported_insurance_forms');
