/*
 * Renders the cards above a conversation's messages from the record alone: its title and status,
 * the checklist of what a plan needs, and the attached documents. What counts as enough and which
 * checks exist is decided in `conversationRules`, so these cards hold no state or rules of their
 * own. Removing a document is passed up by id, and the new list arrives with the next
 * `conversation`.
 */
import { Text, View } from 'react-native';
import { DOCUMENT_STATUS_LABELS, type PlanningConversation } from '@/api/docs/conversations';
import { useIsOutdated } from '@/core/screen/outdated';
import { joinParts, labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { Icon } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { hasEnough, readinessChecks, statusBadge, titleOf } from './conversationRules';

/**
 * A constant, unlike the other colours here, which come from the theme; it is shared by the icons
 * of passed checks and the border of the completed card.
 */
const GREEN = '#2E7D32';
/**
 * Shown only while something is lacking; it explains that the checks turn green by answering and
 * attaching.
 */
const HINT = 'Ответьте на вопросы ассистента и прикрепите документ — пункты станут зелёными, и план сформируется.';

interface ConversationCardsProps {
  conversation: PlanningConversation;
  /**
   * True while any change to the conversation is under way, so that a document can't be removed in
   * the middle of one.
   */
  isBusy: boolean;
  onRemoveDocument: (id: string) => unknown;
}

/** What stands above the messages: the status, what the plan still needs, the documents. */
export function ConversationCards({ conversation, isBusy, onRemoveDocument }: ConversationCardsProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  // Blocks removal as well, independently of `isBusy`.
  const isOutdated = useIsOutdated();
  // Decides the border, heading and hint of the checklist card together. The separate lines go by
  // their own `passes`, so some can be green while the card as a whole isn't.
  const isEnough = hasEnough(conversation);
  // The record may come without documents; the empty list then leaves their card out altogether.
  const documents = conversation.documents ?? [];
  return (
    <>
      <View style={styles.card}>
        <TextLine text={titleOf(conversation)} kind="strong" />
        <TextLine
          text={joinParts([statusBadge(conversation).label, conversation.plan_id && 'план создан'])}
          kind="muted"
        />
      </View>
      <View style={[styles.card, isEnough && styles.enough]}>
        <TextLine text={isEnough ? 'Данных достаточно для плана' : 'Что нужно для плана'} kind="strong" />
        {readinessChecks(conversation).map(({ key, label, passes, value }) => (
          <View key={key} style={styles.row}>
            <Icon
              name={passes ? 'check-circle' : 'circle-outline'}
              size={18}
              color={passes ? GREEN : colors.textSecondary}
            />
            <Text style={[styles.text, !passes && styles.lacking]}>{joinParts([label, value], ': ')}</Text>
          </View>
        ))}
        <TextLine text={!isEnough && HINT} kind="muted" />
      </View>
      {documents.length > 0 && (
        <View style={styles.card}>
          <TextLine text="Документы" kind="strong" />
          {documents.map(({ id, title, status }) => (
            <View key={id} style={styles.row}>
              <Icon name="file-document-outline" size={18} color={colors.textSecondary} />
              <Text style={styles.text} numberOfLines={1}>
                {title}
              </Text>
              <TextLine text={labelOf(DOCUMENT_STATUS_LABELS, status)} kind="muted" />
              <IconButton
                icon="close"
                label="Удалить документ"
                color={colors.danger}
                disabled={isBusy || isOutdated}
                onPress={() => onRemoveDocument(id)}
              />
            </View>
          ))}
        </View>
      )}
    </>
  );
}

/**
 * `enough` recolours only the border and therefore has to follow `card` in the style array, where
 * later entries win.
 */
const useStyles = createStyles(({ colors, sizes, fonts, frames }) => ({
  card: { ...frames.card, gap: 6, padding: sizes.gap },
  enough: { borderColor: GREEN },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  text: { flex: 1, fontSize: fonts.sm, color: colors.text },
  lacking: { color: colors.textSecondary },
}));
