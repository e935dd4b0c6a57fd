import { Image } from 'expo-image';
import { useState } from 'react';
import { ActivityIndicator, Pressable, Text, View } from 'react-native';
import type { Profile } from '@/api/profile';
import { uploadProfilePhoto } from '@/api/profile';
import { mediaUrl } from '@/core/files';
import { cameraAvailable, type PickOptions, pickMedia } from '@/core/pickMedia';
import { loadSession } from '@/core/session';
import { useSessionStore } from '@/core/sessionStore';
import { joinParts } from '@/core/text';
import { createStyles, useTheme } from '@/core/theme';
import { useToast } from '@/core/toasts';
import { useAction } from '@/core/useAction';
import { Icon } from '@/ui/Icon';
import { IconButton } from '@/ui/IconButton';
import { AccountCard } from './AccountCard';

/** Who is signed in, with the photo, which a tap changes. */
export function ProfileHead({ profile, name }: { profile: Profile; name: string }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const toast = useToast();
  const action = useAction();
  const busy = action.busy !== undefined;
  // The session is read again after a new photo; the profile isn't, so that nothing typed is lost.
  const photo = mediaUrl(useSessionStore((session) => session.photoUrl));
  const [broken, setBroken] = useState<string>();

  const changePhoto = (source: PickOptions['source']) =>
    action.run({
      send: async () => {
        const [picked] = await pickMedia({ source, quality: 0.8 });
        if (picked) await uploadProfilePhoto(profile.id, picked);
        return Boolean(picked);
      },
      fail: 'Не удалось загрузить фото',
      then: async (changed) => {
        if (!changed) return;
        toast('Фото обновлено', 'success');
        await loadSession();
      },
    });

  return (
    <AccountCard>
      <View style={styles.row}>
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
            <Image source={photo} style={styles.photo} contentFit="cover" onError={() => setBroken(photo)} />
          ) : (
            <Icon name="account-outline" size={40} color={colors.textSecondary} />
          )}
        </Pressable>
        <View style={styles.texts}>
          <Text numberOfLines={3} style={styles.name}>
            {name}
          </Text>
          <Text style={styles.login}>
            {joinParts([profile.username && `@${profile.username}`, profile.role_title])}
          </Text>
        </View>
        {cameraAvailable && (
          <IconButton icon="camera-outline" label="Снять фото" disabled={busy} onPress={() => changePhoto('camera')} />
        )}
      </View>
    </AccountCard>
  );
}

const AVATAR = 72;

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: sizes.gap },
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
  texts: { flex: 1 },
  name: { fontSize: fonts.xl, fontWeight: '700', color: colors.text },
  login: { marginTop: 2, fontSize: fonts.sm, color: colors.textSecondary },
}));
