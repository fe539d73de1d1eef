import { createRoot } from 'react-dom/client';
import { GalleryApplication } from './debug';

createRoot(document.getElementById('root')!).render(<GalleryApplication />);
