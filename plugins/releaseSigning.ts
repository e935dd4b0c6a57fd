import { type ConfigPlugin, withAppBuildGradle } from 'expo/config-plugins';

/** Gradle reads the settings from its environment while it builds, so no generated file holds a password. */
const RELEASE_KEY = `
        release {
            def keystore = System.getenv('ANDROID_KEYSTORE')
            storeFile = keystore ? rootDir.parentFile.toPath().resolve(keystore).toFile() : null
            storePassword = System.getenv('ANDROID_KEYSTORE_PASSWORD')
            keyAlias = System.getenv('ANDROID_KEY_ALIAS')
            keyPassword = System.getenv('ANDROID_KEY_PASSWORD')
        }`;

/** Every task of a release depends on preReleaseBuild; a debug build needs none of these settings. */
const RELEASE_CHECK = `
gradle.taskGraph.whenReady { graph ->
    if (!graph.hasTask(':app:preReleaseBuild')) return
    def faults = ['ANDROID_KEYSTORE', 'ANDROID_KEYSTORE_PASSWORD', 'ANDROID_KEY_ALIAS', 'ANDROID_KEY_PASSWORD']
        .findAll { !System.getenv(it) }
        .collect { it + ' is not set' }
    def keystore = android.signingConfigs.release.storeFile
    if (keystore && !keystore.isFile()) faults.add('there is no keystore at ' + keystore)
    if (!System.getenv('EXPO_PUBLIC_API_URL')?.startsWith('https://')) {
        faults.add('EXPO_PUBLIC_API_URL must be the address of the server, such as https://host/api/')
    }
    if (faults) throw new GradleException('No release can be built: ' + faults.join('; ') + '. See the README.')
}
`;

const SIGNING_CONFIGS = /\bsigningConfigs \{/;
const RELEASE_BY_DEBUG_KEY = /(\brelease \{[^{}]*signingConfig (?:= )?signingConfigs\.)debug/;

/** The template signs a release with its debug key, which is public: anybody could sign an update of the app. */
const withReleaseSigning: ConfigPlugin = (config) =>
  withAppBuildGradle(config, (withGradle) => {
    const gradle = withGradle.modResults;
    // A prebuild without --clean meets its own earlier work.
    if (gradle.contents.includes(RELEASE_CHECK)) return withGradle;
    if (!SIGNING_CONFIGS.test(gradle.contents) || !RELEASE_BY_DEBUG_KEY.test(gradle.contents)) {
      throw new Error('app/build.gradle is not as the template writes it: run `npm run prebuild:android`');
    }
    gradle.contents =
      gradle.contents.replace(RELEASE_BY_DEBUG_KEY, '$1release').replace(SIGNING_CONFIGS, `$&${RELEASE_KEY}`) +
      RELEASE_CHECK;
    return withGradle;
  });

export default withReleaseSigning;
