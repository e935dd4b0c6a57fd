/*
 * Asks whether the photo of a receipt comes from the camera or from the gallery, and leaves the
 * taking and reading of it to the caller.
 */
import { View } from 'react-native';
import { createStyles } from '@/core/theme/theme';
import { TextLine } from '@/ui/cards/TextLine';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';
import { Sheet } from '@/ui/sheets/Sheet';

interface PhotoSourceSheetProps {
  onPick: (source: 'camera' | 'library') => unknown;
  onClose: () => void;
}

export function PhotoSourceSheet({ onPick, onClose }: PhotoSourceSheetProps) {
  const styles = useStyles();
  const pick = (source: 'camera' | 'library') => {
    // Closing comes first, so the caller has already been told to remove this sheet when the
    // camera or gallery is started. The result of onPick goes back to the button's onPress.
    // Cancelling calls onClose alone, and no source is reported.
    onClose();
    return onPick(source);
  };
  return (
    <Sheet title="Фото чека АЗС" centred onClose={onClose}>
      <View style={styles.content}>
        <TextLine kind="muted" text="Сфотографируйте чек или выберите готовое фото из галереи." />
        <PrimaryButton title="Сфотографировать" onPress={() => pick('camera')} />
        <PrimaryButton title="Выбрать из галереи" variant="secondary" onPress={() => pick('library')} />
        <PrimaryButton title="Отмена" variant="secondary" wayOut onPress={onClose} />
      </View>
    </Sheet>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  content: { gap: sizes.gap },
}));
