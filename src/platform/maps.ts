import { loadPart } from './parts';

export type { MapMarker, MapPoint, MapRegion, MapTiles, MapView } from './map-view';

/** The map and its library come in a script of their own, when a map is first shown. */
export const loadMapView = async () => (await loadPart(() => import('./map-view'))).MapView;
