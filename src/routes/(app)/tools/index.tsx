export { ToolsScreen as default } from '@/features/tools/register/ToolsScreen';
