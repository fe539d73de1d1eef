import { MainEngine, withRoutes } from './engines';
import { mainRoutes } from './routes';

/** The client of the main service: rarezeAPI.getVisit({ visitID }). */
export const RarezeAPIEngine = withRoutes(MainEngine, mainRoutes);
export type RarezeAPIEngine = InstanceType<typeof RarezeAPIEngine>;
