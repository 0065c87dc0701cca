import { writeFileSync } from "node:fs";
import path from "node:path";
import { episodes } from "./catalogue";
import { drawFilm, framesPerSecond } from "./film";
import { readParallelText } from "./parallel-text";
import { readAloud, sampleRate, toSrt } from "./speech";
import { checkPrograms, materialFolder, run, workFolder, writeMaterial } from "./tools";

const options = (text: string) => text.split(" ");

// A key picture every two seconds keeps seeking quick.
const film = options(
  `-c:v libx264 -preset veryslow -tune animation -aq-mode 3 -crf 25 -pix_fmt yuv420p -g ${framesPerSecond * 2} -c:a aac -b:a 56k -ar 44100 -movflags +faststart`,
);
const speechOnly = options("-c:a libmp3lame -b:a 56k");
// Without these, files carry the version of the encoder and differ from machine to machine.
const repeatable = options("-map_metadata -1 -fflags +bitexact -flags:v +bitexact -flags:a +bitexact");

export async function makeEpisodes() {
  checkPrograms();
  for (const { slug, type, title, reading } of episodes) {
    const paragraphs = readParallelText(slug).flatMap((section) => section.paragraphs);
    const { samples, cues, duration } = readAloud(paragraphs, reading);
    writeMaterial(
      `episodes/${slug}.en.srt`,
      toSrt(cues, (cue) => cue.text),
    );
    writeMaterial(
      `episodes/${slug}.zh-CN.srt`,
      toSrt(cues, (cue) => cue.translation),
    );

    const speech = path.join(workFolder, "speech.raw");
    writeFileSync(speech, new Uint8Array(samples.buffer));
    const sound = [...options(`-f f32le -ar ${sampleRate} -ac 1 -i`), speech];
    const target = path.join(materialFolder, "episodes", slug);
    const about = [...repeatable, "-metadata", `title=${title}`];
    if (type === "video") {
      const pictures = [...options(`-framerate ${framesPerSecond} -i`), await drawFilm(cues, duration)];
      run("ffmpeg", [...options("-v error -y"), ...pictures, ...sound, ...film, ...about, `${target}.mp4`]);
    } else {
      run("ffmpeg", [...options("-v error -y"), ...sound, ...speechOnly, ...about, `${target}.mp3`]);
    }
    console.log(`${slug}: ${duration.toFixed(1)} s`);
  }
}
