/*
 * Shows the user's photo, name, login and role, and lets the photo be changed from the library or,
 * where there is one, the camera. Both buttons call changePhoto, which picks a file, uploads it
 * and then has the session and the profile read again; the new photo arrives through the `profile`
 * prop. The name is a prop of its own because it follows the form's fields, ahead of what is
 * saved.
 */
import { Image } from 'expo-image';
import { useState } from 'react';
import { ActivityIndicator, Pressable, Text, View } from 'react-native';
import type { Profile } from '@/api/account/profile';
import { uploadProfilePhoto } from '@/api/account/profile';
import { useToast } from '@/core/feedback/toasts';
import { mediaUrl } from '@/core/files/files';
import { cameraAvailable, type PickOptions, pickMedia } from '@/core/files/pickMedia';
import { useAction } from '@/core/screen/useAction';
import { loadSession } from '@/core/session/session';
import { joinParts } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { AccountCard } from './AccountCard';

interface ProfileHeadProps {
  profile: Profile;
  /** As it is being typed. */
  name: string;
  /** Reads the profile again. */
  reload: () => Promise<void>;
}

/** Who is signed in, with the photo, which a tap changes. */
export function ProfileHead({ profile, name, reload }: ProfileHeadProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const toast = useToast();
  const action = useAction();
  // One action serves both buttons, so while either of them picks or uploads, both are disabled.
  const busy = action.busy !== undefined;
  const photo = mediaUrl(profile.photo_url);
  // Holds the address that failed to load rather than a flag, so a photo with another address is
  // tried without any reset. Until then the icon is shown.
  const [broken, setBroken] = useState<string>();

  const changePhoto = (source: PickOptions['source']) =>
    action.run({
      // Answers whether a file was picked. An empty list is no failure: nothing is uploaded, and
      // the false keeps `then` from announcing a new photo.
      send: async () => {
        const [picked] = await pickMedia({ source, quality: 0.8 });
        if (picked) await uploadProfilePhoto(profile.id, picked);
        return Boolean(picked);
      },
      fail: 'Не удалось загрузить фото',
      then: (changed) => {
        if (!changed) return;
        toast('Фото обновлено', 'success');
        // Not waited for, unlike the profile's reading, whose promise is handed back to the
        // action.
        void loadSession();
        return reload();
      },
    });

  return (
    <AccountCard>
      <View style={styles.row}>
        <View style={styles.buttons}>
          <Pressable
            role="button"
            accessibilityLabel="Сменить фото профиля"
            disabled={busy}
            style={styles.avatar}
            onPress={() => changePhoto('library')}
          >
            {busy ? (
              <ActivityIndicator color={colors.primary} accessibilityLabel="Загрузка" />
            ) : photo && photo !== broken ? (
              <Image
                source={photo}
                accessibilityLabel="Фото"
                style={styles.photo}
                contentFit="cover"
                onError={() => setBroken(photo)}
              />
            ) : (
              <Icon name="account-outline" size={40} color={colors.textSecondary} />
            )}
          </Pressable>
          {cameraAvailable && (
            <IconButton
              icon="camera-outline"
              label="Снять фото"
              disabled={busy}
              onPress={() => changePhoto('camera')}
            />
          )}
        </View>
        <View style={styles.texts}>
          <Text style={styles.name}>{name}</Text>
          <Text style={styles.login}>
            {joinParts([profile.username && `@${profile.username}`, profile.role_title])}
          </Text>
        </View>
      </View>
    </AccountCard>
  );
}

/**
 * Side of the square and, halved, the radius that makes it a circle: 72 gives 36. The photo has
 * the same side and is cut to the circle by `overflow`.
 */
const AVATAR = 72;

/**
 * Without the camera button a line needs 72 + 12 + 180 = 264 points for photo, gap and texts. In a
 * narrower card the texts wrap below the photo, where flexGrow gives them the full width.
 */
const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: sizes.gap },
  buttons: { flexDirection: 'row', alignItems: 'center' },
  avatar: {
    width: AVATAR,
    height: AVATAR,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: AVATAR / 2,
    overflow: 'hidden',
    backgroundColor: colors.bgPrimary,
  },
  photo: { width: AVATAR, height: AVATAR },
  // Where a surname has no room beside the photo, the name goes below it.
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 180 },
  name: { fontSize: fonts.xl, fontWeight: '700', color: colors.text },
  login: { marginTop: 2, fontSize: fonts.sm, color: colors.textSecondary },
}));
