import { isDependentUser, type User } from '@/store';
import { type ID, mainRoute, path } from '../engines';
import { createFileForm } from '../vault/vault-engine';

interface PickedImage {
  uri?: string | null;
  type?: string | null;
  fileName?: string | null;
  /** The image itself, where the picker gives it. */
  blob?: Blob | null;
}

interface UploadAvatarProps {
  data: PickedImage;
  user?: User | null;
  /** In place of `user`: whose picture it is and, for a dependant, who the guarantor is. */
  userID?: ID | null;
  creatorID?: ID | null;
}

/** The sizes that the service makes of the picture come with an event. */
export const uploadUserAvatar = mainRoute({
  require: ['data'],
  request({ user, userID, creatorID }: UploadAvatarProps) {
    const guarantorID = creatorID || (isDependentUser(user) ? user?.creator_user_id : undefined);
    return { method: 'POST', url: avatarPath(userID || user?.id, guarantorID) };
  },
  async before(route): Promise<undefined> {
    const { uri, type, fileName, blob } = route.props.data;
    const name = fileName || uri?.split('/').pop() || 'avatar';
    const form = blob
      ? new FormData()
      : await createFileForm({ uri: uri ?? '', type: type || 'image/jpeg', name });
    if (blob) form.append('file', blob, name);
    route.request.data = form;
  },
});

export const removeUserAvatar = mainRoute({
  require: ['user'],
  request: ({ user }: { user: User }) => ({
    method: 'DELETE',
    url: avatarPath(user.id, user.is_dependent ? user.creator_user_id : undefined),
  }),
});

const avatarPath = (userID: ID | undefined | null, guarantorID: ID | undefined | null) =>
  guarantorID
    ? path`/current_user/${guarantorID}/dependents/${userID}/avatar`
    : path`/current_user/${userID}/avatar`;
