import type { PickedMedia } from '@/app/kit';
import { mixinFactory } from '@/framework';
import type { User } from '@/store';

/** Uploads and removes the picture of a person, for any component whose state holds a `user`. */
export const UserAvatarActions = mixinFactory(
  'UserAvatarActions',
  ({ Parent }) =>
    class UserAvatarActions extends Parent<{}, { user?: User }> {
      /** Whose picture it is. */
      getAvatarUser(): User | undefined {
        return this.getState('user');
      }

      /**
       * Shows that picture of the person everywhere, or none. The answer brings the former one back, unless yet
       * another came in the meantime.
       */
      replacePicture(user: User, url: string | null): () => void {
        const { id, large_url, medium_url, thumb_url, tiny_url } = user;
        this.getStore(({ state, selectors, actions, dispatch }) => {
          const all = { large_url: url, medium_url: url, thumb_url: url, tiny_url: url };
          // The whole record, since the store may not have it yet.
          const record = {
            ...(selectors.getUser(state, id) ?? user),
            ...all,
            ...(url && { has_avatar: true }),
          };
          dispatch(actions.updateUsers(record));
        });
        return () => {
          this.getStore(({ state, selectors, actions, dispatch }) => {
            if (selectors.getUser(state, id)?.tiny_url !== url) return;
            dispatch(actions.updateUsers({ id, large_url, medium_url, thumb_url, tiny_url }));
          });
        };
      }

      removeProfilePicture() {
        this.showConfirmModal({
          title: this.langTerm('remove_your_profile_picture'),
          message: this.langTerm('are_you_sure_remove_profile_picture'),
          onConfirm: () => {
            // A failure has been shown by then.
            void this.runDataAction('removeUserAvatar');
          },
        });
      }

      async removeUserAvatarAction() {
        const user = this.getAvatarUser();
        if (!user) return;
        const restore = this.replacePicture(user, null);
        try {
          await this.rarezeAPI('removeUserAvatar', { user });
        } catch (error) {
          restore();
          throw error;
        }
      }

      async uploadProfilePictureAction(user: User, image: PickedMedia) {
        await this.rarezeAPI('uploadUserAvatar', { user, data: image }).catch((cause) => {
          throw new Error(this.langTerm('there_was_an_error_updating_your_profile_picture'), { cause });
        });
      }
    },
);
