export const PREFLIGHT_STATES = {
  NOT_STARTED: 'NOT_STARTED',
  IN_PROGRESS: 'IN_PROGRESS',
  COMPLETE: 'COMPLETE',
} as const;

export interface PreflightReport {
  failureCount: number;
  duration: number;
  details: {
    checksSkipped?: number;
    iceCandidates?: {
      iceCandidateCount?: number;
      localIceCandidateProtocol?: string;
      remoteIceCandidateProtocol?: string;
    };
    mos?: Record<string, number>;
    networkTiming?: Record<string, number>;
    progressEvents?: { name: string; duration: number }[];
    stats?: Record<string, { min: number; max: number; average: number }>;
  };
}

/** The trial connection before a visit. On this platform none is made: it completes at once, without a report. */
export async function runTwilioPreflight(onCompleted?: (report?: PreflightReport) => void): Promise<void> {
  onCompleted?.();
}
