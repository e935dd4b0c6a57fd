export { ToolCardScreen as default } from '@/features/tools/card/ToolCardScreen';
