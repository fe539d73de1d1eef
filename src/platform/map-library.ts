export { control, divIcon, latLngBounds, map, marker, tileLayer } from 'leaflet';
export { default as styles } from 'leaflet/dist/leaflet.css?inline';
