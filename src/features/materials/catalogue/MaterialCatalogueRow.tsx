/*
 * Draws one material as a card with its photo, stock line, certificate term and comment. It keeps
 * no state and sends no requests: presses are passed up with the material or the photo's address,
 * and the wording of the stock line comes from stockLine.
 */
import type { Material } from '@/api/materials/materials';
import { createStyles } from '@/core/theme/theme';
import { CertificateCaption } from '@/features/stock/CertificateCaption';
import { RecordCard } from '@/ui/cards/RecordCard';
import { TextLine } from '@/ui/cards/TextLine';
import { IconButton } from '@/ui/controls/IconButton';
import { type StockAggregate, stockLine } from './catalogueRules';

export interface RowActions {
  onOpenCard: (material: Material) => void;
  onEdit: (material: Material) => void;
  onOpenPhoto: (uri: string) => void;
}

interface RowProps extends RowActions {
  material: Material;
  /**
   * Missing for a material without balance rows; the stock line then has no transit or value part.
   */
  stock?: StockAggregate;
  /**
   * The result is ignored here, so a handler that returns a promise fits as well.
   */
  onToggleArchive: (material: Material) => unknown;
}

export function MaterialCatalogueRow(props: RowProps) {
  const { material, stock, onOpenCard, onEdit, onOpenPhoto, onToggleArchive } = props;
  const { title, comment, photo_url, certificate_valid_until, is_archived } = material;
  const styles = useStyles();
  // Shared by the press on the card and the clipboard button, so the two can't drift apart.
  const openCard = () => onOpenCard(material);
  return (
    <RecordCard
      photoUrl={photo_url}
      photoAccessibilityLabel={`Фото: ${title}`}
      onPhotoPress={onOpenPhoto}
      onPress={openCard}
      accessibilityLabel={`Материал: ${title} — открыть карточку`}
      style={styles.card}
      actions={
        <>
          <IconButton icon="clipboard-text-clock-outline" label={`Карточка М-17: ${title}`} wayOut onPress={openCard} />
          <IconButton icon="pencil-outline" label="Изменить" onPress={() => onEdit(material)} />
          <IconButton
            icon={is_archived ? 'archive-arrow-up-outline' : 'archive-arrow-down-outline'}
            label="Архив"
            onPress={() => onToggleArchive(material)}
          />
        </>
      }
    >
      <TextLine text={title} kind="strong" />
      <TextLine text={stockLine(material, stock)} kind="muted" />
      <CertificateCaption validUntil={certificate_valid_until} />
      <TextLine text={comment} kind="muted" />
    </RecordCard>
  );
}

const useStyles = createStyles(() => ({
  card: { gap: 4, paddingBottom: 4 },
}));
