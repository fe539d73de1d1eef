/** The branding that the build was made with, as JSON text; most builds have none. */
export const getBrandingText = (): string | undefined => import.meta.env?.VITE_BRANDING || undefined;

/** Whether this is an application of one practice's own brand. */
export const isCBA = async () => getBrandingText() !== undefined;
