import rules from 'leaflet/dist/leaflet.css?inline';

export { control, divIcon, latLngBounds, map, marker, tileLayer } from 'leaflet';

// As a file of its own, the build would name the sheet in a start script, above that one's compile hint.
document.head.append(Object.assign(document.createElement('style'), { textContent: rules }));
