import type { ComponentType } from 'react';
import type { StyleInput } from '@/framework';
import type { User } from '@/store';

interface Parts {
  PatientRow: ComponentType<{
    patient: User;
    style?: StyleInput;
    hideDependent?: boolean;
    disabled?: boolean;
    onSelect?(choice: { event: unknown; patient: User }): unknown;
  }>;
}

/** What base pages show of people and visits. Those folders enter their components here as they load. */
export const pageParts: Partial<Parts> = {};
