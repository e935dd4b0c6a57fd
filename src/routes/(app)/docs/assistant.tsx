export { PlanningAssistantScreen as default } from '@/features/docs/assistant/PlanningAssistantScreen';
