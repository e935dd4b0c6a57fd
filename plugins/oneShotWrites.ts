/*
 * Adds a Java class to the generated Android project and a call to it in MainApplication. The
 * inner step copies the class into the source tree, the outer one inserts the install line after
 * super.onCreate(). Both can run again over an earlier result.
 */
import { copyFileSync, mkdirSync } from 'node:fs';
import { join } from 'node:path';
import { type ConfigPlugin, withDangerousMod, withMainApplication } from 'expo/config-plugins';

/**
 * The path must follow the package named in INSTALL, or the call won't find the class.
 */
const FOLDER = 'app/src/main/java/ru/veltranik/crm/network';
const FILE = 'OneShotWrites.java';
const INSTALL = 'ru.veltranik.crm.network.OneShotWrites.install(this)';
const ON_CREATE = /^( *)super\.onCreate\(\)$/m;

/** Keeps Android from sending a write twice by itself: see the Java class, which is the whole of it. */
const withOneShotWrites: ConfigPlugin = (config) =>
  withMainApplication(
    withDangerousMod(config, [
      'android',
      (withFiles) => {
        const { projectRoot, platformProjectRoot } = withFiles.modRequest;
        const folder = join(platformProjectRoot, FOLDER);
        mkdirSync(folder, { recursive: true });
        copyFileSync(join(projectRoot, 'plugins', FILE), join(folder, FILE));
        return withFiles;
      },
    ]),
    (withApplication) => {
      const application = withApplication.modResults;
      // A prebuild without --clean meets its own earlier work.
      if (application.contents.includes(INSTALL)) return withApplication;
      // A silent miss would leave the class copied but never installed, so an unexpected file
      // stops the prebuild.
      if (application.language !== 'kt' || !ON_CREATE.test(application.contents)) {
        throw new Error(
          'MainApplication is not as the template writes it: see where plugins/oneShotWrites.ts adds its line',
        );
      }
      // $& keeps the matched line and $1 repeats its indent for the new one.
      application.contents = application.contents.replace(ON_CREATE, `$&\n$1${INSTALL}`);
      return withApplication;
    },
  );

export default withOneShotWrites;
