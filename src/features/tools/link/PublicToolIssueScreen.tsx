/*
 * Loads an issue by the token in the address and shows it for an answer, or an error with a retry.
 * The loaded state is the single copy of the issue: IssueAnswer reads it, and writes the answered
 * issue back through issue.set, which redraws the card without another read.
 */
import { Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getPublicToolIssue } from '@/api/tools/toolIssues';
import { ErrorState, LoadingScreen } from '@/core/feedback/StateViews';
import { KeyboardAwareScrollView } from '@/core/screen/keyboard';
import { useLoad } from '@/core/screen/useLoad';
import { ifRefused } from '@/core/server/errors';
import { createStyles, useTheme } from '@/core/theme/theme';
import { Icon } from '@/ui/controls/Icon';
import { useParam } from '@/ui/hooks/useParams';
import { IssueAnswer } from './IssueAnswer';

/**
 * For a refusal by the server only; a lost connection gets the general text, since the link may be
 * good.
 */
const BAD_LINK = 'Ссылка недействительна или устарела';

/** The page behind the link of an SMS: whoever holds the link answers the issue, without an account. */
export function PublicToolIssueScreen() {
  const styles = useStyles();
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  // A missing parameter becomes an empty string, which also keeps the request below from starting.
  const token = useParam('token') ?? '';
  // The load is tied to the token through about, so it belongs to this link and not to another
  // one.
  const issue = useLoad([], () => getPublicToolIssue(token), ifRefused(BAD_LINK, 'Не удалось загрузить данные'), {
    about: token,
    personal: true,
    enabled: token !== '',
  });

  // Without a token no request runs, so this must come before the branch that would show an error.
  if (!token || issue.loading) return <LoadingScreen />;
  // The key on IssueAnswer makes another token start afresh, so a reason typed for one issue can't
  // end up under another.
  return (
    <KeyboardAwareScrollView
      contentContainerStyle={[styles.column, { paddingTop: top + 24, paddingBottom: bottom + 24 }]}
      keyboardShouldPersistTaps="handled"
      bottomOffset={24}
    >
      <View style={styles.brand}>
        <Icon name="wrench-outline" size={26} color={colors.link} />
        <Text style={styles.name}>ВЕЛТРАНИК</Text>
      </View>
      {issue.data ? (
        <IssueAnswer key={token} issue={issue.data} load={issue} token={token} onAnswered={issue.set} />
      ) : (
        <ErrorState text={issue.error ?? ''} onRetry={issue.reload} />
      )}
    </KeyboardAwareScrollView>
  );
}

const useStyles = createStyles(({ colors, sizes, fonts }) => ({
  column: { width: '100%', maxWidth: 560, alignSelf: 'center', gap: 16, paddingHorizontal: sizes.screenPadding },
  brand: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  name: { fontSize: fonts.xl, fontWeight: '700', letterSpacing: 1, color: colors.text },
}));
