declare module "subset-font" {
  /** The font with the characters of the text alone. */
  export default function subsetFont(
    font: Buffer,
    text: string,
    options: {
      targetFormat: "truetype";
      keepFeatures: string[];
      noHinting: boolean;
      preserveNameIds: number[];
    },
  ): Promise<Buffer>;
}
