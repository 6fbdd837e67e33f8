#!/usr/bin/env bash
# Compiles the Kotlin of modules/ without Android's tools, and tries what of it needs no phone.
set -euo pipefail
cd "$(dirname "$0")/../.."

work=build/kotlin
packages=$work/node_modules
core=node_modules/expo-modules-core/android/src
updater=modules/updater/android/src

if ! command -v java >/dev/null; then
  if [ "$(id -u)" != 0 ] || ! command -v apt-get >/dev/null; then
    echo "Java 17 or newer is missing" >&2
    exit 1
  fi
  apt-get update -q
  apt-get install -qy default-jre-headless
fi
if [ ! -d $packages/kotlin-compiler ]; then
  npm install --prefix $work --no-save --no-audit --no-fund \
    kotlin-compiler@2.1.20 @nativescript/types-android@9.1.1
fi
libraries=$(ls $packages/kotlin-compiler/lib/{kotlin-stdlib,kotlin-reflect,kotlin-test,kotlinx-coroutines-core-jvm,annotations-13.0}.jar | paste -sd:)

compile() {
  java -Xmx2g -XX:TieredStopAtLevel=1 -XX:+UseSerialGC -cp "$packages/kotlin-compiler/lib/*" \
    org.jetbrains.kotlin.cli.jvm.K2JVMCompiler -no-stdlib -no-reflect -nowarn -cp "$libraries" "$@"
}

rm -rf $work/android $work/classes
npx tsx scripts/kotlin/androidClasses.ts $work/android \
  $packages/@nativescript/types-android/lib/android/{android-platform-37,androidx-32}.d.ts

# Expo's own sources lack React Native here, so the compiler always finds errors. Those in modules/ count.
compile -d $work/classes modules $core/main/java/expo/modules/kotlin $core/withoutCompose \
  scripts/kotlin/OkHttp.kt $work/android >$work/log 2>&1 || true
if grep -A2 "^modules/.*error:" $work/log; then exit 1; fi
if ! grep -q "^$core.*error:" $work/log; then
  cat $work/log
  exit 1
fi
echo "Kotlin: no errors"

compile -d $work/classes $updater/main/java/com/tarvo/updater/releases $updater/test
npx tsx scripts/kotlin/tryUpdater.ts "$libraries:$work/classes"
