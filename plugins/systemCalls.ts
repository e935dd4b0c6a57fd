/*
 * Adds a telecom connection service to the main application of the Android manifest, with the
 * permission and intent filter it is declared under.
 */
import { AndroidConfig, type ConfigPlugin, withAndroidManifest } from 'expo/config-plugins';

const CALL_SERVICE = 'io.wazo.callkeep.VoiceConnectionService';

/** Declares the service through which Android hands the app its own calls. */
const withSystemCalls: ConfigPlugin = (config) =>
  withAndroidManifest(config, (withManifest) => {
    const app = AndroidConfig.Manifest.getMainApplicationOrThrow(withManifest.modResults);
    const attributes = {
      'android:name': CALL_SERVICE,
      'android:exported': 'true',
      'android:foregroundServiceType': 'phoneCall',
      'android:permission': 'android.permission.BIND_TELECOM_CONNECTION_SERVICE',
    } as const;
    // Filtering by name first means a repeated run replaces the entry instead of declaring the
    // service twice. Other services stay, in their order, ahead of it.
    app.service = [
      ...(app.service ?? []).filter((service) => service.$['android:name'] !== CALL_SERVICE),
      {
        $: attributes,
        'intent-filter': [{ action: [{ $: { 'android:name': 'android.telecom.ConnectionService' } }] }],
      },
    ];
    return withManifest;
  });

export default withSystemCalls;
