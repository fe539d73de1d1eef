import { rarezeStyleFactory } from '../../../../framework';
import { slateStyles } from '../../../components/slate/slate-styles';

export const sceneStyles = rarezeStyleFactory(
  {},
  'app/pages/common/scene/scene-styles',
  () => ({}),
  slateStyles,
);
