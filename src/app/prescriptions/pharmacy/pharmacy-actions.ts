/*
 * Gives a component the state and the actions for searching pharmacies and saving a choice.
 * Methods ending in `Action` are run by their names without that ending, through `runDataAction`
 * or `runTransitionAction`. A search takes a point, which `checkAddressLocationAction` can supply
 * for an address. A save goes to the patient's record or to the visit's session, depending on the
 * current user, and only then is the pharmacy marked as selected.
 */
import { mixinFactory, type ResolveContext, type Values } from '@/framework';
import type { MapPoint } from '@/platform';
import {
  type Address,
  getDependentID,
  getGuarantorID,
  type ID,
  isPatientUser,
  isProviderUser,
  type Pharmacy,
  type User,
} from '@/store';
import { getLocation, type Located } from './pharmacy-record';

/** In miles: a search widens until it finds something. */
const SEARCH_RADII = [3, 18, 33, 48, 63, 78, 93];
/**
 * In miles too, but fixed: a search by ZIP code is made once and doesn't widen.
 */
const ZIP_RADIUS = 10;

export interface PharmacyPick {
  pharmacy: Pharmacy;
}

/**
 * The position may be missing; `checkAddressLocationAction` then looks it up.
 */
export type PlacedAddress = Omit<Address, 'id'> & Located;

interface PharmacyActionsState {
  currentUser: User | undefined;
  /** Whose pharmacy is chosen. */
  patient: User | undefined;
  /** The pharmacy on record. */
  patientPharmacy: Pharmacy | undefined;
  defaultPharmacyID: ID | undefined;
  /**
   * What the screen marks as chosen. It can differ from the pharmacy on record, as when an owner
   * takes a pick without having it saved.
   */
  selectedPharmacy: Pharmacy | undefined;
  /**
   * Where the map should go; undefined when the selected pharmacy has no known position.
   */
  moveMapLocation: MapPoint | undefined;
}

/** Finding pharmacies, and keeping the chosen one: for a patient as their own, for a provider as the visit's. */
export const PharmacyActions = mixinFactory(
  'PharmacyActions',
  ({ Parent }) =>
    class PharmacyActions extends Parent<{}, PharmacyActionsState> {
      override resolveState(context: ResolveContext): Values {
        const { state, selectors } = context;
        const currentUser = selectors.getCurrentUser(state);
        const isPatient = isPatientUser(currentUser);
        // Patient and pharmacy are chosen by the same test, so that both come from the user's own
        // account or both from the current visit.
        return this.own(super.resolveState(context), {
          currentUser,
          patient: isPatient ? currentUser : selectors.getCurrentVisitPatient(state),
          patientPharmacy: isPatient
            ? selectors.getCurrentUserPharmacy(state)
            : selectors.getCurrentVisitPharmacy(state),
          defaultPharmacyID: selectors.getPracticePreferenceValue(state, 'default_pharmacy') as
            | ID
            | undefined,
        });
      }

      updateSelectedPharmacyState(pharmacy: Pharmacy): void {
        this.setState({ selectedPharmacy: pharmacy, moveMapLocation: getLocation(pharmacy) });
      }

      async saveSelectedPharmacy(pharmacy: Pharmacy): Promise<void> {
        const isProvider = isProviderUser(this.state.currentUser);
        // A failed save rejects here, before the mark moves, and the caller has to catch it.
        await this.runTransitionAction(isProvider ? 'saveSessionPharmacy' : 'savePharmacy', pharmacy);
        this.updateSelectedPharmacyState(pharmacy);
      }

      /** The pharmacy that the practice recommends. A failure has been shown, and leaves the choice without one. */
      async loadDefaultPharmacy(): Promise<Pharmacy | undefined> {
        const { defaultPharmacyID } = this.state;
        if (!defaultPharmacyID) return undefined;
        return this.runDataAction('getDefaultPharmacy', defaultPharmacyID).catch(() => undefined);
      }

      async getDefaultPharmacyAction(pharmacyID: ID): Promise<Pharmacy | undefined> {
        // The service answers a list even for one id; an empty list gives undefined.
        return (await this.rarezeAPI('getPharmacyByID', { pharmacyID }))?.pharmacies[0];
      }

      async searchPharmaciesAction(
        point: MapPoint | undefined,
        retail: boolean,
        mailOrder: boolean,
        name?: string,
      ): Promise<Pharmacy[]> {
        // Without a point the service isn't called, and the caller sees the same empty list as for
        // a search that found nothing.
        if (!point) return [];
        const coordinates = [point.latitude, point.longitude] as const;
        // One call at a time, ending at the first radius with a result. If the nearest pharmacy is
        // 25 miles away, 3 and 18 find nothing and 33 answers, after three calls; where there is
        // none at all, seven calls are made.
        for (const miles of SEARCH_RADII) {
          const found = await this.rarezeAPI('searchPharmacies', {
            coordinates,
            miles,
            retail,
            mailOrder,
            name,
          });
          if (found?.pharmacies.length) return found.pharmacies;
        }
        return [];
      }

      async searchPharmaciesZipAction(zip: string): Promise<Pharmacy[]> {
        if (!zip) return [];
        return (await this.rarezeAPI('searchPharmaciesZip', { zip, miles: ZIP_RADIUS }))?.pharmacies ?? [];
      }

      async checkAddressLocationAction(
        address: PlacedAddress | undefined,
      ): Promise<PlacedAddress | undefined> {
        // A position that is already known spares the call to the maps service.
        if (!address || getLocation(address)) return address;
        const { line1, line2, city, state, zip } = address;
        const place = await this.mapsAPI('getAddressCoordinates', {
          address: { line1, line2, city, state, zip },
        });
        // For a place that isn't found `location` is undefined, and `getLocation` then gives no
        // point.
        return { ...address, location: place?.geometry?.location };
      }

      /** The service answers its own record of the pharmacy; for a skipped choice, that of the practice's default. */
      async savePharmacyAction(pharmacy: Pharmacy | { skip: true }): Promise<void> {
        const { patient } = this.state;
        const userID = getGuarantorID(patient);
        // Thrown before the service is called, so nothing is saved without a user to save it for.
        if (!patient || !userID) throw new Error(this.langTerm('error_user_not_found'));
        const dependentID = getDependentID(patient);
        const saved = await this.rarezeAPI('setFavoritePharmacy', { userID, dependentID, pharmacy });
        // An answer without an id gives the user nothing to refer to, so the store stays as it
        // was.
        if (!saved?.id) return;
        // The pharmacy goes into the same update as the `pharmacy_id` that refers to it, so the
        // two arrive together.
        await this.getStore()?.multiDispatchUpdate({
          data: { pharmacies: [saved], users: [{ id: patient.id, pharmacy_id: saved.id }] },
        });
      }

      async saveSessionPharmacyAction(pharmacy: Pharmacy): Promise<void> {
        const { patient } = this.state;
        await this.enterSession({ visit: { pharmacy } });
        // The session forgets it when the provider looks at another patient.
        await this.getStore(({ state, selectors, dispatch, actions }) => {
          // Looked up only after the session has answered. If no visit is current by then, nothing
          // is written.
          const visit = selectors.getCurrentVisit(state);
          if (!visit) return undefined;
          // Carries the patient it was chosen for, as read before the session call.
          const pharmacy_choice = { patientID: patient?.id, pharmacy };
          return dispatch(actions.updateVisits({ id: visit.id, pharmacy_choice }));
        });
      }
    },
);
