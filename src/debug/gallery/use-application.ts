import { useContext } from 'react';
import type { ApplicationBase } from '@/app/kit';
import { type ApplicationServices, ZOContext } from '@/framework';

/** For the samples that are plain functions, and open a modal or a toast. */
export const useApplication = () =>
  useContext(ZOContext).application as ApplicationBase & ApplicationServices;
