import 'leaflet/dist/leaflet.css';

export { control, divIcon, latLngBounds, map, marker, tileLayer } from 'leaflet';
