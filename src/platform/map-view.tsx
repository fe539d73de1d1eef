import leaflet, { type LatLngBounds, type LatLngTuple, type Map as LeafletMap, type Marker } from 'leaflet';
import leafletStyles from 'leaflet/dist/leaflet.css?inline';
import { Component, type ReactNode } from 'react';
import { createPortal } from 'react-dom';
import { toWireAddress } from './page';

/** In decimal degrees. */
export interface MapPoint {
  latitude: number;
  longitude: number;
}

/** A centre, and how many degrees are in view around it. */
export interface MapRegion extends MapPoint {
  latitudeDelta: number;
  longitudeDelta: number;
}

export interface MapMarker {
  key: string | number;
  coordinate: MapPoint;
  /** For screen readers, and the tooltip. */
  label: string;
  /** A marker of a higher order covers those of a lower one. */
  zIndex: number;
  /** Stands with its lower edge on the coordinate. */
  content: ReactNode;
  onPress(): void;
}

export interface MapTiles {
  /** With {z}, {x} and {y} for a tile's zoom level, column and row. */
  url?: string;
  /** The notice that the tiles' licence asks for. */
  credit?: string;
}

export interface MapViewProps {
  tiles: MapTiles;
  initialRegion: MapRegion;
  markers: readonly MapMarker[];
  /** For screen readers. */
  labels: { map: string; zoomIn: string; zoomOut: string };
  /** Covers the map while its first tiles load. */
  loadingIndicator?: ReactNode;
  onMapReady?(): void;
  /** The map has come to rest: after a move by the user (`isGesture`), by the program, or a change of its size. */
  onRegionChangeComplete?(region: MapRegion, details: { isGesture: boolean }): void;
}

interface MapViewState {
  map?: LeafletMap;
  hasTiles?: boolean;
}

const MARKER_SIZE = 40;
const CLOSEST_ZOOM = 18;
/** A fit to one marker still shows its neighbourhood. */
const CLOSEST_FIT = 15;
const FIT_DURATION = 600;
/** Besides dragging, which the map reports itself. */
const GESTURES = ['wheel', 'dblclick', 'keydown', 'touchmove'];

const toTuple = ({ latitude, longitude }: MapPoint): LatLngTuple => [latitude, longitude];

const cornersOf = ({ latitude, longitude, latitudeDelta, longitudeDelta }: MapRegion): LatLngTuple[] => [
  [latitude - latitudeDelta / 2, longitude - longitudeDelta / 2],
  [latitude + latitudeDelta / 2, longitude + longitudeDelta / 2],
];

/** A street map that can be panned and zoomed; it fills the view around it. */
export class MapView extends Component<MapViewProps, MapViewState> {
  override state: Readonly<MapViewState> = {};
  private element: HTMLElement | null = null;
  private isGesture = false;
  private cleanUps: (() => void)[] = [];

  override componentWillUnmount() {
    for (const cleanUp of this.cleanUps) cleanUp();
  }

  /** The duration is in milliseconds. */
  animateToRegion(region: MapRegion, duration: number): void {
    const { map } = this.state;
    if (map) this.flyTo(map, leaflet.latLngBounds(cornersOf(region)), duration, 0);
  }

  fitToCoordinates(points: readonly MapPoint[]): void {
    const { map } = this.state;
    if (map && points.length > 0)
      this.flyTo(map, leaflet.latLngBounds(points.map(toTuple)), FIT_DURATION, MARKER_SIZE);
  }

  private flyTo(map: LeafletMap, bounds: LatLngBounds, duration: number, margin: number) {
    const { x, y } = map.getSize();
    this.isGesture = false;
    // A flight is computed from the map's size, and a hidden map has none.
    if (Math.min(x, y) <= 2 * margin) map.setView(bounds.getCenter(), CLOSEST_FIT, { animate: false });
    else
      map.flyToBounds(bounds, { duration: duration / 1000, padding: [margin, margin], maxZoom: CLOSEST_FIT });
  }

  override componentDidMount() {
    const { element } = this;
    if (!element) return;
    const { tiles, initialRegion, labels } = this.props;

    const map = leaflet.map(element, {
      zoomControl: false,
      attributionControl: false,
      minZoom: 2,
      maxZoom: CLOSEST_ZOOM,
      // The end of an animated zoom would undo a move that the program asks for during it.
      zoomAnimation: false,
      trackResize: false,
    });
    map.fitBounds(cornersOf(initialRegion));
    const zoomButtons = leaflet.control
      .zoom({ zoomInTitle: labels.zoomIn, zoomOutTitle: labels.zoomOut })
      .addTo(map);
    if (tiles.credit) leaflet.control.attribution({ prefix: false }).addAttribution(tiles.credit).addTo(map);
    if (tiles.url)
      leaflet
        .tileLayer(toWireAddress(tiles.url))
        .once('load', () => this.setState({ hasTiles: true }))
        .addTo(map);

    const noteGesture = () => {
      this.isGesture = true;
    };
    map.on('dragstart', noteGesture).on('moveend', () => this.reportRegion(map));
    const resizing = new ResizeObserver(() => {
      this.isGesture = false;
      map.invalidateSize();
    });
    resizing.observe(element);
    for (const type of GESTURES)
      element.addEventListener(type, noteGesture, { capture: true, passive: true });
    // Any other click moves nothing: one on a marker must not make a running flight the user's.
    zoomButtons.getContainer()?.addEventListener('click', noteGesture, { capture: true });
    this.cleanUps = [() => resizing.disconnect(), () => map.off('moveend').remove()];
    this.setState({ map, hasTiles: !tiles.url }, this.props.onMapReady);
  }

  private reportRegion(map: LeafletMap) {
    const { lat, lng } = map.getCenter().wrap();
    const bounds = map.getBounds();
    const region = {
      latitude: lat,
      longitude: lng,
      latitudeDelta: bounds.getNorth() - bounds.getSouth(),
      longitudeDelta: bounds.getEast() - bounds.getWest(),
    };
    this.props.onRegionChangeComplete?.(region, { isGesture: this.isGesture });
  }

  private keepElement = (element: HTMLElement | null) => {
    this.element = element;
  };

  override render() {
    const { map, hasTiles } = this.state;
    const { markers, labels, loadingIndicator } = this.props;
    return (
      <>
        <style>{leafletStyles}</style>
        <section ref={this.keepElement} aria-label={labels.map} style={MAP_STYLE} />
        {map && markers.map((marker) => <MarkerView key={marker.key} map={map} marker={marker} />)}
        {map && !hasTiles && loadingIndicator}
      </>
    );
  }
}

/** The map's layers stack among themselves, and never over the application's popups. */
const MAP_STYLE = { position: 'absolute', inset: 0, zIndex: 0, background: '#f1efe9' } as const;

class MarkerView extends Component<{ map: LeafletMap; marker: MapMarker }> {
  private readonly holder = document.createElement('div');
  private placed: Marker | undefined;

  override componentDidMount() {
    const { map, marker } = this.props;
    const icon = leaflet.divIcon({
      html: this.holder,
      className: '',
      iconSize: [MARKER_SIZE, MARKER_SIZE],
      iconAnchor: [MARKER_SIZE / 2, MARKER_SIZE],
    });
    this.holder.style.cssText = 'display:flex;height:100%;align-items:flex-end;justify-content:center';
    this.holder.ariaHidden = 'true';
    this.placed = leaflet
      .marker(toTuple(marker.coordinate), { icon, autoPanOnFocus: false })
      .on('click', () => this.props.marker.onPress())
      .on('keypress', ({ originalEvent }) => originalEvent.key === 'Enter' && this.props.marker.onPress())
      .addTo(map);
    this.componentDidUpdate();
  }

  override componentDidUpdate() {
    const { coordinate, zIndex, label } = this.props.marker;
    // Among markers of one order, the lower on screen covers the higher: an order outweighs any map's height.
    this.placed?.setLatLng(toTuple(coordinate)).setZIndexOffset(zIndex * 10_000);
    for (const name of ['title', 'aria-label']) this.placed?.getElement()?.setAttribute(name, label);
  }

  override componentWillUnmount() {
    this.placed?.remove();
  }

  override render() {
    return createPortal(this.props.marker.content, this.holder);
  }
}
