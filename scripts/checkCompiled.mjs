// Fails on every component or hook that the React Compiler skips. It does so without a word, and what it skipped is
// then drawn anew, with all its children, at each keystroke.
//   node scripts/checkCompiled.mjs [folder or file …]
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { createRequire } from 'node:module';
import { availableParallelism } from 'node:os';
import { join } from 'node:path';
import { isMainThread, parentPort, Worker, workerData } from 'node:worker_threads';

const FILES_PER_WORKER = 40;

const filesOf = (path) =>
  statSync(path).isDirectory() ? readdirSync(path, { recursive: true }).map((name) => join(path, name)) : [path];

/** Only JSX or the call of a hook makes a function a component or a hook. */
const mayCompile = (file) =>
  !/\.(test|d)\.tsx?$/.test(file) &&
  (file.endsWith('.tsx') || (file.endsWith('.ts') && /\buse[A-Z]/.test(readFileSync(file, 'utf8'))));

function skippedIn(file) {
  // The very Babel and compiler that the build uses.
  const require = createRequire(createRequire(import.meta.url).resolve('babel-preset-expo'));
  const skipped = new Set();
  const logEvent = (_, { kind, fnLoc, detail, reason, data }) => {
    if (!['CompileError', 'CompileSkip', 'PipelineError'].includes(kind)) return;
    const line = (detail?.primaryLocation?.() ?? fnLoc)?.start?.line;
    skipped.add(`${file}:${line ?? 1}  ${detail?.reason ?? reason ?? data}`);
  };
  try {
    require('@babel/core').transformFileSync(file, {
      configFile: false,
      babelrc: false,
      code: false,
      parserOpts: { plugins: file.endsWith('x') ? ['typescript', 'jsx'] : ['typescript'] },
      plugins: [
        [require('babel-plugin-react-compiler'), { target: '19', panicThreshold: 'none', logger: { logEvent } }],
      ],
    });
  } catch (failure) {
    skipped.add(`${file}  ${failure.message.split('\n')[0]}`);
  }
  return [...skipped];
}

const inWorker = (files) =>
  new Promise((resolve, reject) =>
    new Worker(new URL(import.meta.url), { workerData: files }).on('message', resolve).on('error', reject),
  );

if (isMainThread) {
  const asked = process.argv.slice(2);
  const files = (asked.length ? asked : ['src']).flatMap(filesOf).filter(mayCompile);
  const workers = Math.min(availableParallelism(), 4, Math.ceil(files.length / FILES_PER_WORKER));
  const shares = Array.from({ length: workers }, (_, share) => files.filter((_, index) => index % workers === share));
  const skipped = (await Promise.all(shares.map(inWorker))).flat().sort();
  for (const line of skipped) console.error(line);
  console.log(skipped.length ? 'The React Compiler skips the functions above.' : `${files.length} files compile.`);
  process.exitCode = skipped.length ? 1 : 0;
} else {
  parentPort.postMessage(workerData.flatMap(skippedIn));
}
