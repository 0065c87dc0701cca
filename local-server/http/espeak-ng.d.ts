/** A speech program with a small file system of its own: it reads its text there and leaves the sound there. */
declare module "espeak-ng" {
  type Program = {
    FS: { writeFile(name: string, text: string): void; readFile(name: string): Uint8Array };
  };
  export default function open(options: {
    arguments: string[];
    preRun: ((program: Program) => void)[];
  }): Promise<Program>;
}
