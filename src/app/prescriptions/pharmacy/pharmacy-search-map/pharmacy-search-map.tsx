/*
 * Shows the found pharmacies on a map, whose code is loaded once the component has mounted. The
 * owner steers the view through `moveMapLocation` or by calling `fitToMarkers`. Both just note a
 * wish in `_wanted`, and `componentDidUpdate` carries it out when the map is ready. In the other
 * direction, a press on a marker goes to `onSelect`, and a drag that leads far enough away goes to
 * `onRegionChanged`.
 */
import type { ReactNode } from 'react';
import { Icon, LoadingSpinner } from '@/app/kit';
import { componentFactory, type StyleValue, View } from '@/framework';
import {
  loadMapView,
  type MapMarker,
  type MapPoint,
  type MapRegion,
  type MapTiles,
  type MapView,
} from '@/platform';
import type { Pharmacy } from '@/store';
import { get } from '@/utils';
import type { PharmacyPick } from '../pharmacy-actions';
import { getLocation, getPharmacyName, isSamePharmacy, milesBetween } from '../pharmacy-record';
import { pharmacySearchMapStyles } from './pharmacy-search-map-styles';

/** The United States. */
const INITIAL_REGION: MapRegion = { latitude: 40, longitude: -100, latitudeDelta: 45, longitudeDelta: 45 };
/**
 * In degrees. One degree of latitude is about 69 miles, so 0.05 shows roughly 3.5 miles from north
 * to south.
 */
const NEIGHBOURHOOD = { latitudeDelta: 0.05, longitudeDelta: 0.05 };
const MOVE_DURATION = 1000;
/** Within this distance of the searched point, the 3 miles that a search begins with still cover the centre. */
const MILES_UNTIL_NEW_SEARCH = 2.7;

interface PharmacySearchMapProps {
  pharmacies: readonly Pharmacy[] | undefined;
  searchedLocation?: MapPoint;
  /** Each new value moves the view there. */
  moveMapLocation?: MapPoint;
  selectedPharmacy?: Pharmacy;
  onSelect(pick: PharmacyPick): unknown;
  /** The user has moved the map far enough for a new search. */
  onRegionChanged(centre: MapPoint): unknown;
  /** The owner is searching. */
  onAwaitingData?: boolean;
  style?: StyleValue;
}

/**
 * `status` has no value at first, which `render` takes as 'loading'. It turns 'ready' when the map
 * itself reports so, which is later than the arrival of `LoadedMapView`.
 */
interface PharmacySearchMapState {
  LoadedMapView?: typeof MapView;
  status: 'loading' | 'ready' | 'failed';
}

export const PharmacySearchMap = componentFactory(
  'PharmacySearchMap',
  ({ Parent }) =>
    class PharmacySearchMap extends Parent<PharmacySearchMapProps, PharmacySearchMapState> {
      static override styleSheet = pharmacySearchMapStyles;

      /** What the view does as soon as the map is ready and the new markers are drawn. */
      declare _wanted?: 'move' | 'fit';

      override componentMounted() {
        super.componentMounted();
        loadMapView().then((LoadedMapView) => this.setState({ LoadedMapView }), this.onMapError);
      }

      /**
       * `??=` leaves a waiting 'fit' in place, so a new location doesn't override a request to
       * show all markers.
       */
      onPropUpdated_moveMapLocation() {
        this._wanted ??= 'move';
      }

      /**
       * Replaces a waiting 'move'. No property or state has to change for this call, so the forced
       * update is what brings `componentDidUpdate` to run.
       */
      fitToMarkers(): void {
        this._wanted = 'fit';
        this.forceUpdate();
      }

      /**
       * A wish that comes too early stays in `_wanted` until an update finds the map ready;
       * `onMapReady` causes one by setting the state. Clearing it at the end matters: otherwise
       * each later update would pull the map back from where the user has moved it.
       */
      override componentDidUpdate() {
        const view = this.getReference<MapView>('mapView');
        if (!view || !this._wanted || this.state.status !== 'ready') return;
        const { moveMapLocation } = this.props;
        if (this._wanted === 'fit')
          view.fitToCoordinates(this.getMarkers().map(({ coordinate }) => coordinate));
        else if (moveMapLocation)
          view.animateToRegion({ ...moveMapLocation, ...NEIGHBOURHOOD }, MOVE_DURATION);
        this._wanted = undefined;
      }

      onMapReady() {
        this.setState({ status: 'ready' });
      }

      /** The list beside the map still serves. */
      onMapError(error: unknown) {
        this.airbrakeError('The map could not be loaded', error);
        this.setState({ status: 'failed' });
      }

      /**
       * Moves made by `fitToCoordinates` or `animateToRegion` are not gestures and must not start
       * a search, or a search that moves the map could set off the next one. With a searched
       * point, a drag to 2.5 miles away is ignored, and one to 3 miles away reports the new
       * centre.
       */
      onRegionChangeComplete({ latitude, longitude }: MapRegion, { isGesture }: { isGesture: boolean }) {
        const { searchedLocation, onRegionChanged } = this.props;
        const centre = { latitude, longitude };
        if (isGesture && searchedLocation && milesBetween(searchedLocation, centre) >= MILES_UNTIL_NEW_SEARCH)
          onRegionChanged(centre);
      }

      /**
       * Pharmacies without a location get no marker. The key is the index in the full list, so if
       * the second of three has no location, the keys are 0 and 2.
       */
      getMarkers(): MapMarker[] {
        const { pharmacies = [], selectedPharmacy } = this.props;
        return pharmacies.flatMap((pharmacy, key) => {
          const coordinate = getLocation(pharmacy);
          if (!coordinate) return [];
          const isStarred = isSamePharmacy(pharmacy, selectedPharmacy);
          return {
            key,
            coordinate,
            label: getPharmacyName(pharmacy),
            zIndex: isStarred ? 2 : 1,
            content: this.renderMarker(isStarred),
            onPress: () => this.props.onSelect({ pharmacy }),
          };
        });
      }

      /**
       * Later children lie on top: first the ground, then the icon. The selected pharmacy gets a
       * star, and its higher `zIndex` in `getMarkers` lifts it above its neighbours.
       */
      renderMarker(isStarred: boolean): ReactNode {
        return (
          <View style={this.style('marker')}>
            {isStarred ? (
              <Icon
                icon="fas-fa-star"
                style={this.style('starOutline')}
                containerStyle={this.style('layer')}
              />
            ) : (
              <View style={this.style('bubbleGround')} />
            )}
            <Icon
              icon={isStarred ? 'fas-fa-star' : 'fas-fa-prescription-bubble'}
              style={this.style(isStarred ? 'star' : 'bubble')}
              containerStyle={this.style('layer')}
            />
          </View>
        );
      }

      override render(): ReactNode {
        const { LoadedMapView, status = 'loading' } = this.state;
        if (status === 'failed') return null;
        // The map is already mounted under the spinner while it gets ready, since it has to be
        // there to call `onMapReady`. It receives a `loadingIndicator` of its own only when this
        // spinner is absent, so the two never show together.
        const isBusy = this.props.onAwaitingData || status === 'loading';
        const spinner = <LoadingSpinner size="large" containerStyle={this.style('spinner')} />;
        return (
          <View style={this.style('mapContainer', this.props.style)} testID="pharmacyMap">
            {LoadedMapView && (
              <LoadedMapView
                ref={this.captureReference('mapView')}
                tiles={get<MapTiles>(this.getConfigManager()?.getConfig(), 'services.mapTiles') ?? {}}
                initialRegion={INITIAL_REGION}
                markers={this.getMarkers()}
                labels={{
                  map: this.langTerm('pharmacy_map'),
                  zoomIn: this.langTerm('zoom_in'),
                  zoomOut: this.langTerm('zoom_out'),
                }}
                loadingIndicator={!isBusy && spinner}
                onMapReady={this.onMapReady}
                onRegionChangeComplete={this.onRegionChangeComplete}
              />
            )}
            {isBusy && spinner}
          </View>
        );
      }
    },
);
/**
 * Shares its name with the component, so that an owner can type a reference to it and call
 * `fitToMarkers`.
 */
export type PharmacySearchMap = InstanceType<typeof PharmacySearchMap>;
