import { OWNERSHIP_LABELS } from '@/api/equipment/equipment';
import type { RegistryRecognition } from '@/api/recognition/registryImport';
import { joinParts, labelOf } from '@/core/text/text';

/** A found record that the user may correct, and take or leave. */
export interface RegistryCandidate {
  /** All that was recognised, as texts; the server gets it back whole. */
  fields: Record<string, string>;
  warnings: string[];
  sourceFiles: string[];
  selected: boolean;
}

const asTexts = (fields: object) =>
  Object.fromEntries(
    Object.entries(fields)
      .map(([field, value]) => [field, String(value ?? '')])
      .filter(([, text]) => text),
  );

/** The records of some files that have a title. */
export const toCandidates = (found: readonly RegistryRecognition[]): RegistryCandidate[] =>
  found
    .flatMap(({ file_name, entities }) =>
      entities.map(({ fields, warnings }) => ({
        fields: asTexts(fields ?? {}),
        warnings: warnings ?? [],
        sourceFiles: [file_name],
        selected: true,
      })),
    )
    .filter(({ fields }) => fields.title);

/** What is known of a record beside the fields that can be edited, and where it stands. */
export const candidateInfo = ({ fields, sourceFiles }: RegistryCandidate, extras: readonly string[]) =>
  joinParts([
    ...extras.map((field) => (field === 'ownership' ? labelOf(OWNERSHIP_LABELS, fields[field], '') : fields[field])),
    `из: ${sourceFiles.join(', ')}`,
  ]);
