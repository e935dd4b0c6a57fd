export { WorkJournalScreen as default } from '@/features/work/journal/WorkJournalScreen';
