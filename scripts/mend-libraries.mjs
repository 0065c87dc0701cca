// Changes in libraries that the app can't go without, made after every installation. Android's half of a library that is
// changed here must be built from its source: see "buildFromSource" in package.json. That of `expo` always is.
import { readFileSync, writeFileSync } from "node:fs";
import path from "node:path";
import { root, stop } from "./setup.mjs";

const video = "expo-video/android/src/main/java/expo/modules/video";

const mends = [
  {
    // The player clears away every notification of the app, the reminder to review as well, where it means its own.
    file: `${video}/playbackService/ExpoVideoPlaybackService.kt`,
    found: "notificationManager.cancelAll()",
    mended: "mediaSessions.keys.forEach { notificationManager.cancel(it.hashCode()) }",
  },
  {
    // "Previous" on the lock screen, on earphones or in a car would lead to 0:00, and the learner's place be lost.
    file: `${video}/playbackService/VideoMediaSessionCallback.kt`,
    found: ".add(Player.COMMAND_SEEK_BACK)",
    mended: `.add(Player.COMMAND_SEEK_BACK)
            .removeAll(Player.COMMAND_SEEK_TO_PREVIOUS, Player.COMMAND_SEEK_TO_PREVIOUS_MEDIA_ITEM)`,
  },
  {
    // When the earphones are pulled out, it would go on aloud from the phone's loudspeaker.
    file: `${video}/player/VideoPlayer.kt`,
    found: "setLooper(context.mainLooper)",
    mended: `setLooper(context.mainLooper)
      setHandleAudioBecomingNoisy(true)`,
  },
  {
    // The service forgets its players when the app is swiped away. Opened again, the app would play without controls,
    // and fall silent some minutes after the phone is locked.
    file: `${video}/player/VideoPlayer.kt`,
    found: "// PlaybackService already running.",
    mended: `// PlaybackService already running.
      serviceConnection.playbackServiceBinder?.service?.registerPlayer(this)`,
  },
  {
    // Some phones start the service again once the app was swiped away. At its end they would tell of a crash.
    file: `${video}/playbackService/ExpoVideoPlaybackService.kt`,
    found: "private fun cleanup() {",
    mended: `private fun cleanup() {
    if (!this::weakContext.isInitialized) return`,
  },
  {
    // Once a book has been read aloud, a paused film would keep the screen on until the battery is empty.
    file: `${video}/player/VideoPlayerKeepAwake.kt`,
    found: `Player.STATE_ENDED, Player.STATE_IDLE -> {
            VideoManager.requestKeepAwake(videoPlayer)`,
    mended: `Player.STATE_ENDED, Player.STATE_IDLE -> {
            VideoManager.releaseKeepAwake(videoPlayer)`,
  },
  {
    // A tap on the player's controls would lead nowhere, and up to Android 12 they would have no play or pause.
    file: `${video}/playbackService/ExpoVideoPlaybackService.kt`,
    found: ".setStyle(MediaStyleNotificationHelper.MediaStyle(session))",
    mended: `.setStyle(MediaStyleNotificationHelper.MediaStyle(session).setShowActionsInCompactView(0))
      .setContentIntent(
        packageManager.getLaunchIntentForPackage(packageName)?.let {
          PendingIntent.getActivity(this, 0, it, PendingIntent.FLAG_IMMUTABLE)
        }
      )
      .addAction(
        if (session.player.playWhenReady) SessionR.drawable.media3_icon_pause else SessionR.drawable.media3_icon_play,
        getString(
          if (session.player.playWhenReady) SessionR.string.media3_controls_pause_description
          else SessionR.string.media3_controls_play_description
        ),
        PendingIntent.getService(this, 0, Intent(this, javaClass).setAction("PLAY_PAUSE"), PendingIntent.FLAG_IMMUTABLE)
      )`,
  },
  {
    // The press on that button comes back here. Only one player's controls are on show at a time.
    file: `${video}/playbackService/ExpoVideoPlaybackService.kt`,
    found: "  override fun onTaskRemoved(",
    mended: `  override fun onStartCommand(intent: Intent?, flags: Int, startId: Int): Int {
    if (intent?.action == "PLAY_PAUSE") {
      mostRecentInteractionSession?.let { Util.handlePlayPauseButtonAction(it.player) }
    }
    return super.onStartCommand(intent, flags, startId)
  }

  override fun onTaskRemoved(`,
  },
  {
    // What the two before name.
    file: `${video}/playbackService/ExpoVideoPlaybackService.kt`,
    found: "import android.app.Service\n",
    mended: `import android.app.PendingIntent
import android.app.Service
import androidx.media3.common.util.Util
import androidx.media3.session.R as SessionR
`,
  },
  {
    // Once a network has silently dropped its line, no request would get through any more, though the network is fine
    // again; and a server's address that leads nowhere would keep the app from trying its next one.
    file: "expo/android/src/main/java/expo/modules/fetch/ExpoFetchModule.kt",
    found: ".newBuilder()",
    mended: `.newBuilder()
      .connectTimeout(8, java.util.concurrent.TimeUnit.SECONDS)
      .pingInterval(15, java.util.concurrent.TimeUnit.SECONDS)`,
  },
  {
    // An iPhone's app may hand over a book or a text without its address: the share sheet would close, and nothing follow.
    file: "expo-sharing/plugin/template-files/ios/ShareIntoViewController.swift",
    found: `      return await handleText(provider)
    }

    return nil`,
    mended: `      if let text = await handleText(provider) { return text }
    }

    return await handleFile(provider, type: .file, utType: .data)`,
  },
];

for (const { file, found, mended } of mends) {
  const target = path.join(root, "node_modules", file);
  const source = readFileSync(target, "utf8");
  if (source.includes(mended)) continue;
  if (!source.includes(found)) stop(`${file} is not what it was: see whether it still needs its mend.`);
  writeFileSync(target, source.replaceAll(found, mended));
}
