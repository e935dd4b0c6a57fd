import type { ChecklistSlot, PhotoFields } from '@/api/people/workerReports';
import { cameraAvailable, type PickedMedia, pickMedia } from '@/core/files/pickMedia';

export type FrameSource = 'camera' | 'library';
export type SendFrame = (file: PickedMedia, fields: PhotoFields) => Promise<unknown>;

export const slotTitle = ({ label, required }: ChecklistSlot) => (required ? label : `${label} (необязательно)`);

/** Takes or picks the frames of a slot and sends them one after another, up to the first failure. Gives their number. */
export async function addFrames(slot: string, source: FrameSource, send: SendFrame) {
  const fromCamera = source === 'camera' && cameraAvailable;
  const picked = await pickMedia({
    source: fromCamera ? 'camera' : 'library',
    mediaTypes: slot === 'video' ? 'all' : 'images',
    quality: 0.7,
    allowsMultiple: !fromCamera,
    multipleLimit: 5,
  });
  for (const file of picked) await send(file, { checklist_slot: slot });
  return picked.length;
}
