export { PublicToolIssueScreen as default } from '@/features/tools/link/PublicToolIssueScreen';
