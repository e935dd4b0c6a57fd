// First, because the system may start the app for a call's push alone.
import '@/features/comms/push/callPushTask';
import 'expo-router/entry';
