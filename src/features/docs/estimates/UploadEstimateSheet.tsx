/*
 * Collects a title, an object, an hourly rate and a file, and uploads them as a new estimate.
 * Choosing the file runs as an action of its own beside the sheet's, and submitting waits for it
 * to end. The checks go one by one, and the first that fails puts its message on the sheet. After
 * a successful upload the new estimate goes to the parent, which follows its parsing.
 */
import { useState } from 'react';
import { Pressable, Text } from 'react-native';
import { type EstimateDocument, uploadEstimate } from '@/api/docs/estimates';
import { tapsOnce } from '@/core/feedback/TapGuard';
import type { LocalFile } from '@/core/files/files';
import { useAction } from '@/core/screen/useAction';
import { useForm } from '@/core/screen/useForm';
import { useSessionStore } from '@/core/session/sessionStore';
import { readNumber } from '@/core/text/read';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { useFieldStyles } from '@/ui/fields/fieldStyles';
import { NumberField, TextField } from '@/ui/fields/fields';
import { pickDocumentFile } from '@/ui/files/fileSources';
import { ObjectPicker } from '@/ui/pickers/ObjectPicker';
import { FormSheet } from '@/ui/sheets/FormSheet';
import { useSheetAction } from '@/ui/sheets/useSheetAction';
import { withoutExtension } from './estimateTexts';

/**
 * The last entry matches every type, so the picker isn't narrowed to the four office formats
 * before it.
 */
const FILE_TYPES = [
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'application/vnd.ms-excel',
  'application/msword',
  '*/*',
];

interface UploadEstimateSheetProps {
  onClose: () => void;
  onUploaded: (estimate?: EstimateDocument | null) => unknown;
}

export function UploadEstimateSheet({ onClose, onUploaded }: UploadEstimateSheetProps) {
  const styles = useStyles();
  const field = useFieldStyles();
  const { colors } = useTheme();
  // Here it matters just whether there is an organization; the id that is sent comes from `run`.
  const hasOrganization = useSessionStore((session) => Boolean(session.organizationId));
  const form = useForm({ title: '', object: '', rate: '' });
  const { run, setError, sheet } = useSheetAction({ onClose });
  // Kept apart from the sheet's action, so choosing a file doesn't show as an upload in progress.
  const picking = useAction();
  const [file, setFile] = useState<LocalFile>();
  // The trimmed text is used throughout: a title of spaces counts as empty, both for the check and
  // for taking over the file's name.
  const title = form.values.title.trim();

  const pick = () =>
    picking.run({
      send: () => pickDocumentFile(FILE_TYPES),
      fail: 'Не удалось выбрать файл',
      then: (picked) => {
        // Leaving the picker without a choice keeps the file chosen before, and any message too.
        if (!picked) return;
        setFile(picked);
        // A message such as 'Выберите файл сметы' no longer holds once there is a file.
        setError(undefined);
        // A title the user has typed isn't overwritten. With an empty one, 'Узел.xlsx' fills in
        // 'Узел'.
        if (!title && picked.fileName) form.put({ title: withoutExtension(picked.fileName) });
      },
    });

  const send = () => {
    // Leaves without a message, unlike the checks below: during a pick the file is not settled
    // yet.
    if (!hasOrganization || picking.busy !== undefined) return;
    if (!title) return setError('Укажите название сметы');
    if (!file) return setError('Выберите файл сметы (xlsx или docx)');
    const rate = readNumber(form.values.rate, 'Стоимость часа');
    // The text comes from `readNumber`, which was given the field's name for it. Below this line
    // the rate is known to have been read.
    if (rate.error !== undefined) return setError(rate.error);
    return run({
      send: (organization_id) =>
        uploadEstimate({ title, organization_id, work_object_id: form.values.object, hour_rate: rate.value }, file),
      done: 'Смета загружена — идёт разбор',
      fail: 'Не удалось загрузить смету',
      then: onUploaded,
    });
  };

  return (
    <FormSheet {...sheet} title="Загрузка сметы" submit="Загрузить и разобрать" onSubmit={send}>
      <TextField {...form.text('title')} label="Название" required placeholder="например: Смета на ремонт узла" />
      <ObjectPicker {...form.pick('object')} placeholder="не выбран" creatable={false} />
      <NumberField {...form.text('rate')} label="Стоимость часа, ₽" placeholder="—" />
      <Pressable
        {...tapsOnce}
        role="button"
        accessibilityLabel="Выбрать файл сметы"
        style={[field.input, styles.file]}
        onPress={pick}
      >
        <Icon name="file-table-outline" size={22} color={colors.link} />
        <Text numberOfLines={1} style={[styles.name, !file && styles.placeholder]}>
          {file ? file.fileName || 'файл выбран' : 'Выбрать файл (xlsx или docx)'}
        </Text>
      </Pressable>
    </FormSheet>
  );
}

const useStyles = createStyles(({ colors, fonts }) => ({
  file: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flex: 1, fontSize: fonts.lg, color: colors.text },
  placeholder: { color: colors.placeholder },
}));
