import { Component, type PropsWithChildren } from 'react';
import { View } from 'react-native';
import { noteOpened } from '@/core/feedback/doubleTap';
import { ErrorState } from '@/core/feedback/StateViews';
import { useAuthStore } from '@/core/session/auth';
import { createStyles } from '@/core/theme/theme';
import { goBack } from '@/features/shell/goBack';
import { PrimaryButton } from '@/ui/controls/PrimaryButton';

/** Keeps a screen that throws while it is drawn from taking the app with it. React gives this to classes only. */
export class ScreenGuard extends Component<PropsWithChildren, { failed: boolean }> {
  state = { failed: false };

  componentDidMount = noteOpened;

  static getDerivedStateFromError = () => ({ failed: true });

  render() {
    return this.state.failed ? <FailedScreen onRetry={() => this.setState({ failed: false })} /> : this.props.children;
  }
}

/** Stands without the page's frame, which may be the very thing that threw. */
function FailedScreen({ onRetry }: { onRetry: () => void }) {
  const styles = useStyles();
  const isAuthenticated = useAuthStore((auth) => auth.isAuthenticated);
  return (
    <View style={styles.screen}>
      <ErrorState text="Не удалось показать экран" onRetry={onRetry} />
      <PrimaryButton title="Назад" variant="secondary" onPress={() => goBack(isAuthenticated ? '/' : '/login')} />
    </View>
  );
}

const useStyles = createStyles(({ colors }) => ({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center', backgroundColor: colors.bgPrimary },
}));
