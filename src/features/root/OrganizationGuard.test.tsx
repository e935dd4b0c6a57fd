/*
 * Checks that the guard replaces a section only when the user has no organization and the section
 * needs one. Each test changes the users in the test server's database before the session is
 * loaded, then looks at what is drawn.
 */
import { settle } from '@tests/draw';
import { gone, open, press, see } from '@tests/screen';
import { Text } from 'react-native';
import { useLoad } from '@/core/screen/useLoad';
import { loadSession } from '@/core/session/session';
import { OrganizationGuard } from './OrganizationGuard';

const NONE = 'Вы пока не состоите в организации';

/**
 * A stand-alone section with one load; the flag marks that load as one that needs no organization.
 */
function Section({ personal = false }) {
  const { data, loading } = useLoad([], async () => 'Прочитано', 'Не удалось загрузить', { personal });
  return <Text>{loading ? 'Загрузка' : data}</Text>;
}

test('a newcomer is told that there is no organization yet, and sees the section once there is one', async () => {
  const view = (
    <OrganizationGuard>
      <Section />
    </OrganizationGuard>
  );
  const { db } = await open(view, {
    prepare: (server) => {
      // Must come before the session is loaded, which would otherwise find the organization.
      for (const user of server.db.users) Object.assign(user, { organization_id: [] });
      return loadSession();
    },
  });
  await see(NONE);
  // The database changes first, because the retry button loads the session again and the section
  // returns by itself after that.
  for (const user of db.users) Object.assign(user, { organization_id: db.organization.id });
  await press('Повторить');
  await see('Прочитано');
  await gone(NONE);
});

test('what needs no organization shows without one', async () => {
  await open(
    <OrganizationGuard>
      <Section personal />
    </OrganizationGuard>,
    {
      prepare: (server) => {
        for (const user of server.db.users) Object.assign(user, { organization_id: null });
        return loadSession();
      },
    },
  );
  // Lets pending work finish, so that a late message from the guard could not slip past the check.
  await settle();
  await see('Прочитано');
});
