import type { ChecklistSlot, PhotoFields } from '@/api/people/workerReports';
import { cameraAvailable, type PickedMedia, pickMedia } from '@/core/files/pickMedia';

export type FrameSource = 'camera' | 'library';
export type SendFrame = (file: PickedMedia, fields: PhotoFields) => Promise<unknown>;

export const slotTitle = ({ label, required }: ChecklistSlot) => (required ? label : `${label} (необязательно)`);

/**
 * Takes or picks the frames of a slot and sends them one after another, up to the first failure. Gives their number.
 * `reload` shows those that went before a failure, which would else be sent again.
 */
export async function addFrames(slot: string, source: FrameSource, send: SendFrame, reload: () => unknown) {
  const fromCamera = source === 'camera' && cameraAvailable;
  const picked = await pickMedia({
    source: fromCamera ? 'camera' : 'library',
    mediaTypes: slot === 'video' ? 'all' : 'images',
    quality: 0.7,
    allowsMultiple: !fromCamera,
    multipleLimit: 5,
  });
  for (const [before, file] of picked.entries()) {
    await send(file, { checklist_slot: slot }).catch((failure) => {
      if (before > 0) void reload();
      throw failure;
    });
  }
  return picked.length;
}
