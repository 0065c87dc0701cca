import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";
import { AudioContext, AudioManager, AudioRecorder } from "react-native-audio-api";
import { createSoundQueue, playedRate, recordedRate } from "./raw-sound";
import { echoAfter, lateEchoMs, nearEchoMs } from "./sound-outputs";
import { isSoundTurnTaken, silenceSound } from "./sound-turn";
import { DeviceVoiceAudio, microphoneRefused, type VoiceDevices } from "./voice-audio-base";

/** A player that has just been paused sets iPhones up for films once more; a microphone opened before hears nothing. */
const playerSettlesMs = 100;
/** Until then a learner who pulls the plug in the middle of a reply lets the assistant hear it. */
const routeCheckMs = 200;
const wakeTag = "voice";

/** A phone that locks itself would end the voice. */
const keepAwake = () => void activateKeepAwakeAsync(wakeTag).catch(() => {});
const letSleep = () => void deactivateKeepAwake(wakeTag).catch(() => {});

/** Follows where the sound goes. No system cancels the echo for raw sound. */
function watchRoute(onUnplugged = () => {}) {
  let echoMs: number | undefined;
  const check = async () => {
    const before = echoMs ?? nearEchoMs;
    echoMs = await AudioManager.getDevicesInfo().then(echoAfter, () => undefined);
    if (before !== nearEchoMs && echoMs === nearEchoMs) onUnplugged();
  };
  void check();
  const timer = setInterval(check, routeCheckMs);
  return { echoMs: () => echoMs ?? lateEchoMs, end: () => clearInterval(timer) };
}

const devices: VoiceDevices = {
  async openSpeaker(records, onError) {
    if (records && (await AudioManager.requestRecordingPermissions()) !== "Granted")
      throw new Error(microphoneRefused);
    await new Promise((resolve) => setTimeout(resolve, playerSettlesMs));
    AudioManager.setAudioSessionOptions(
      records
        ? {
            iosCategory: "playAndRecord",
            iosMode: "default",
            iosOptions: ["defaultToSpeaker", "allowBluetoothHFP"],
          }
        : { iosCategory: "playback", iosMode: "spokenAudio" },
    );
    const context = new AudioContext({ sampleRate: playedRate });
    const interruptions = AudioManager.addSystemEventListener("interruption", ({ type }) => {
      if (type === "began") onError(new Error("其他应用正在使用声音，语音已结束。"));
    });
    let route: ReturnType<typeof watchRoute> | undefined;
    const close = async () => {
      route?.end();
      letSleep();
      interruptions.remove();
      await context.close();
      // The next film takes over what stands here, and iPhones refuse it what is for microphones.
      AudioManager.setAudioSessionOptions({ iosCategory: "playback", iosMode: "moviePlayback" });
      // Other apps may go on; where another sound of ours has begun, it needs what it would lose here.
      AudioManager.observeAudioInterruptions(false);
      if (!isSoundTurnTaken()) await AudioManager.setAudioSessionActivity(false);
    };
    try {
      await AudioManager.setAudioSessionActivity(true);
      AudioManager.observeAudioInterruptions("gainTransient");
      await context.resume();
      // A call goes on from the loudspeaker, as others do.
      if (!records) route = watchRoute(silenceSound);
      keepAwake();
    } catch (error) {
      await close();
      throw error;
    }
    return { queue: createSoundQueue(context), close };
  },

  async openMicrophone(onSamples, onError) {
    const recorder = new AudioRecorder();
    recorder.onError(({ message }) => onError(new Error(message)));
    recorder.onAudioReady(
      { sampleRate: recordedRate, bufferLength: recordedRate / 20, channelCount: 1 },
      ({ buffer }) => onSamples(buffer.getChannelData(0)),
    );
    const started = await recorder.start();
    if (started.status === "error") throw new Error(started.message);
    const route = watchRoute();
    return {
      echoMs: route.echoMs,
      async close() {
        route.end();
        letSleep();
        await recorder.stop();
        recorder.clearOnAudioReady();
        recorder.clearOnError();
      },
    };
  },
};

export class NativeZavVoiceAudio extends DeviceVoiceAudio {
  constructor(onError: (error: Error) => void) {
    super(devices, onError);
  }
}
