import { useLocalSearchParams } from 'expo-router';
import { useOncePerValue } from './useParams';

/** Opens the create form of a list screen that was opened with "?new=<kind>", once for as long as it is shown. */
export function useOpenNewParam(kind: string, open: () => void) {
  const { new: asked } = useLocalSearchParams();
  useOncePerValue(asked === kind ? kind : undefined, () => open());
}
