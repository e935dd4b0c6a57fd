/*
 * Creates a role or edits one: a title and a tick box for each right that can be granted. The
 * rights come already loaded, or loading, from the parent, while an existing role is read again
 * here. Rights that are loaded stay on show even if `rights` also carries an error; the error with
 * its retry appears when there is no data.
 */
import { Text, View } from 'react-native';
import { createRole, getRoles, type Permission, type Role, updateRole } from '@/api/admin/admin';
import { ErrorState, Loading } from '@/core/feedback/StateViews';
import { useForm } from '@/core/screen/useForm';
import type { Loaded } from '@/core/screen/useLoad';
import { useRecord } from '@/core/screen/useRecord';
import { createStyles } from '@/core/theme/theme';
import { TickBox } from '@/ui/controls/TickBox';
import { TextField } from '@/ui/fields/fields';
import { SaveSheet } from './SaveSheet';

interface RoleFormProps {
  /** None for a new one. */
  role?: Role;
  /** All that can be granted. */
  rights: Loaded<Permission[]>;
  onSaved: () => unknown;
  onClose: () => void;
}

/**
 * `role` serves as the switch between creating and editing and as the source of the id; the fields
 * are filled from `stored`. The organization is sent when creating, and an update leaves it out.
 */
export function RoleForm({ role, rights, ...sheet }: RoleFormProps) {
  const styles = useStyles();
  // The whole list is read and searched by id. A role that has gone from it gives undefined.
  const stored = useRecord(role, async ({ id }) => (await getRoles()).find((one) => one.id === id));
  // Missing or null permissions become an empty list, so the tick boxes have a list to work on.
  const form = useForm({ title: stored.data?.title ?? '', permissions: stored.data?.permissions ?? [] });
  // The title is the one thing checked: spaces alone count as no title, whereas a role without a
  // single right can be saved.
  const title = form.values.title.trim();
  const { permissions } = form.values;
  return (
    <SaveSheet
      {...sheet}
      title={role ? 'Роль: правка' : 'Новая роль'}
      submit={role ? 'Сохранить' : 'Создать'}
      load={stored}
      fault={title ? undefined : 'Укажите название роли'}
      send={(organization_id) =>
        role ? updateRole(role.id, { title, permissions }) : createRole({ title, organization_id, permissions })
      }
      done={role ? 'Роль обновлена' : 'Роль создана'}
      fail="Не удалось сохранить роль"
    >
      <TextField label="Название роли" required {...form.text('title')} />
      <View>
        <Text style={styles.heading} role="heading">
          Права роли
        </Text>
        {rights.loading && <Loading />}
        {!rights.data && rights.error && <ErrorState text={rights.error} onRetry={rights.reload} />}
        {rights.data?.map(({ key, label }) => (
          <TickBox key={key} label={label} {...form.tick('permissions', key)} />
        ))}
      </View>
    </SaveSheet>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  heading: { marginTop: 4, fontSize: fonts.md, fontWeight: '700', color: colors.text },
}));
