/*
 * Renders a centred plus button with the caption for adding a dependent. It holds no state, and
 * what a press does is left to the caller's `onPress`.
 */
import { IconButton, type IconButtonProps } from '@/app/kit';
import { View } from '@/framework';
import { langTerm } from '@/language';

export function AddDependentButton({ onPress }: Pick<IconButtonProps, 'onPress'>) {
  return (
    <View style={{ alignItems: 'center', paddingVertical: 16 }}>
      <IconButton
        eventID="addDependent"
        testID="addDependent"
        caption={langTerm('add_dependent')}
        icon="fal-fa-plus"
        size={20}
        radius={22}
        border={1}
        onPress={onPress}
      />
    </View>
  );
}
