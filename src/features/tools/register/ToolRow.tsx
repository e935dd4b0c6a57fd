/*
 * Draws a tool of the register as a card with its photo, status, facts and a line of action
 * buttons. The status decides which actions are offered, by the rules in one table. A row opens no
 * sheet itself: it reports the action together with the tool, and the screen picks the sheet. Only
 * the tool's own card is opened directly from here.
 */
import { Text, View } from 'react-native';
import { TOOL_STATUS_LABELS, type Tool } from '@/api/tools/tools';
import { openAddress } from '@/core/screen/addresses';
import { labelOf } from '@/core/text/text';
import { createStyles, useTheme } from '@/core/theme/theme';
import { RecordCard } from '@/ui/cards/RecordCard';
import { TextLine } from '@/ui/cards/TextLine';
import { Badge, type BadgeTone } from '@/ui/controls/Badge';
import { Icon, type IconName } from '@/ui/controls/Icon';
import { IconButton } from '@/ui/controls/IconButton';
import { toolFacts } from './registerRules';

/** What can be done with a tool in the register: each has its sheet. */
export type ToolAction = 'issue' | 'move' | 'journal' | 'edit' | 'broken' | 'write_off';

/**
 * Statuses missing here, such as retired, leave the tone undefined.
 */
const TONES: Record<string, BadgeTone> = { available: 'success', issued: 'primary', broken: 'danger' };

/**
 * The order here is the order on the card, and an entry without offered suits every status. The
 * write_off action has no button of its own, so it can't start from a row.
 */
const BUTTONS: { action: ToolAction; label: string; icon: IconName; offered?: (status: string) => boolean }[] = [
  {
    action: 'issue',
    label: 'Выдать',
    icon: 'account-arrow-right-outline',
    // A tool that is already issued, broken or retired can't be handed out from here.
    offered: (status) => status === 'available',
  },
  { action: 'move', label: 'Переместить', icon: 'swap-horizontal', offered: (status) => status !== 'retired' },
  { action: 'journal', label: 'Журнал движений', icon: 'history' },
  { action: 'edit', label: 'Изменить', icon: 'pencil-outline' },
  {
    action: 'broken',
    label: 'Сломан или списан',
    icon: 'alert-outline',
    // Covers just the two statuses of a tool in working use; one already broken or retired gets no
    // such button.
    offered: (status) => status === 'available' || status === 'issued',
  },
];

/**
 * Shared with the balances, so both tabs lead to the same card.
 */
export const openToolCard = (id: string) => openAddress('/tools/card/[id]', { id });

interface ToolRowProps {
  tool: Tool;
  onAction: (action: ToolAction, tool: Tool) => void;
  /**
   * Gets the address of the pressed photo.
   */
  onPhoto: (uri: string) => void;
}

export function ToolRow({ tool, onAction, onPhoto }: ToolRowProps) {
  const { id, title, status, description, condition_comment } = tool;
  const styles = useStyles();
  const { colors } = useTheme();
  // The default has to be ?? and not ||, since || would turn a false from offered into true and
  // show every button. An available tool gets all the actions, an issued one loses the first, and
  // a retired one keeps only the journal and editing. The arrow to the card stays in each case.
  const actions = (
    <View style={styles.buttons}>
      <IconButton icon="chevron-right" label={`Открыть карточку: ${title}`} onPress={() => openToolCard(id)} />
      {BUTTONS.filter(({ offered }) => offered?.(status) ?? true).map(({ action, label, icon }) => (
        <IconButton key={action} icon={icon} label={label} onPress={() => onAction(action, tool)} />
      ))}
    </View>
  );
  // A press on the photo enlarges it, and a press on the card opens the tool, the same as the
  // arrow does.
  return (
    <RecordCard
      photoUrl={tool.photo_url}
      photoAccessibilityLabel={`Фото: ${title}`}
      onPhotoPress={onPhoto}
      accessibilityLabel={`Инструмент: ${title} — открыть карточку`}
      onPress={() => openToolCard(id)}
      actions={actions}
    >
      <View style={styles.head}>
        <Text style={styles.title}>{title}</Text>
        {tool.has_certificate && (
          <View accessible role="img" accessibilityLabel="Есть сертификат или паспорт">
            <Icon name="certificate-outline" size={18} color={colors.link} />
          </View>
        )}
        <Badge label={labelOf(TOOL_STATUS_LABELS, status)} tone={TONES[status]} />
      </View>
      <TextLine text={toolFacts(tool)} kind="muted" />
      <TextLine text={description} kind="muted" lines={2} />
      <TextLine text={condition_comment} kind="muted" />
    </RecordCard>
  );
}

/**
 * The title may shrink, so a long one wraps inside the card beside the certificate mark and the
 * badge.
 */
const useStyles = createStyles(({ colors, fonts }) => ({
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, rowGap: 4 },
  title: { flexShrink: 1, fontSize: fonts.md, fontWeight: '600', color: colors.text },
  // Six buttons in one line of a phone.
  buttons: { flexShrink: 1, flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginVertical: -8 },
}));
