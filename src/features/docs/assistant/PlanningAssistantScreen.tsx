/*
 * Shows the list of conversations while the address carries no id, and one conversation once it
 * does. The hook's state then picks the view: a record that is there is shown, a first load still
 * running gives the spinner, and a load that ended without a record falls back to the list with
 * its error.
 */
import { Loading } from '@/core/feedback/StateViews';
import { openAddress } from '@/core/screen/addresses';
import { PageShell } from '@/features/shell/PageShell';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { useParam } from '@/ui/hooks/useParams';
import { ConversationList } from './ConversationList';
import { ConversationView } from './ConversationView';
import { useConversation } from './useConversation';

const LIST = '/docs/assistant';

export function PlanningAssistantScreen() {
  const id = useParam('id');
  // Nothing of one conversation, typed or received, is carried into another.
  return id ? <Conversation key={id} id={id} /> : <ConversationList />;
}

function Conversation({ id }: { id: string }) {
  const talk = useConversation(id);
  // A failure that leaves the record in place doesn't come here: the conversation stays on screen.
  if (!talk.conversation && !talk.loading) return <ConversationList openError={talk.error} />;
  return (
    <PageShell
      title="Ассистент планирования"
      maxWidth={1000}
      backMode="history"
      backTo={LIST}
      backLabel="Диалоги"
      headerRight={<PrimaryButton title="Список диалогов" variant="secondary" onPress={() => openAddress(LIST)} />}
    >
      {talk.conversation ? <ConversationView conversation={talk.conversation} talk={talk} /> : <Loading />}
    </PageShell>
  );
}
