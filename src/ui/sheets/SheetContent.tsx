import { type PropsWithChildren, useEffect, useRef, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { ErrorState, Loading } from '@/core/feedback/StateViews';
import type { Loaded } from '@/core/screen/useLoad';
import { createStyles } from '@/core/theme/theme';
import { OutdatedLine } from '@/ui/controls/OutdatedLine';
import { RetryLine } from '@/ui/controls/RetryLine';
import { newSheetScroll, SheetScroll } from './sheetScroll';

export type SheetLoad = Pick<Loaded<unknown>, 'data' | 'loading' | 'error' | 'reload'> &
  /** What a save waits for: the `renew` of a record that the form changes, the `settle` of what it only needs. */
  Partial<Pick<Loaded<unknown>, 'settle'>>;

export interface SheetContentProps extends PropsWithChildren {
  /** The content scrolls between the title and the foot, with a gap between its parts. */
  scroll?: boolean;
  /** What the content shows. Until it is read, the waiting or the error with its retry stands in the content's place. */
  load?: SheetLoad;
  /** The content scrolls back to its top whenever this changes to a number above 0. */
  toTopOn?: number;
}

/** Whether the reading has given nothing to show so far. */
export const isUnread = (load?: SheetLoad) =>
  load !== undefined && load.data === undefined && (load.loading || Boolean(load.error));

export function SheetContent({ scroll = false, load, toTopOn, children }: SheetContentProps) {
  const styles = useStyles();
  const scroller = useRef<ScrollView>(null);
  const [scrolled] = useState(newSheetScroll);
  const { content, listeners } = scrolled;
  useEffect(() => {
    if (toTopOn) scroller.current?.scrollTo({ y: 0, animated: false });
  }, [toTopOn]);
  if (isUnread(load)) return load?.error ? <ErrorState text={load.error} onRetry={load.reload} /> : <Loading />;
  return (
    <>
      {load && <RetryLine text={load.error} onRetry={load.reload} padded={false} />}
      <OutdatedLine inSheet />
      {scroll ? (
        <ScrollView
          ref={scroller}
          style={styles.scroller}
          keyboardShouldPersistTaps="handled"
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => {
            for (const tell of listeners) tell(nativeEvent.contentOffset.y);
          }}
        >
          <View ref={content} style={styles.content}>
            <SheetScroll value={scrolled}>{children}</SheetScroll>
          </View>
        </ScrollView>
      ) : (
        children
      )}
    </>
  );
}

const useStyles = createStyles(({ sizes }) => ({
  // Room for the ring around a focused field.
  scroller: { flexGrow: 0, flexShrink: 1, marginHorizontal: -4 },
  content: { gap: sizes.gap, paddingHorizontal: 4, paddingBottom: 4 },
}));
