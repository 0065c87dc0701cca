/*
 * Draws the Google mark as four thick stroked arcs, without fills. Neighbouring arcs share their
 * end points except at the opening, and each colour also serves as the React key, so colours must
 * stay distinct.
 */
import Svg, { Path } from "react-native-svg";

// A ring in four colours, open towards the bar.
const arcs = [
  ["#ea4335", "M4.8 7.8A8.3 8.3 0 0 1 17.9 6.1"],
  ["#fbbc05", "M4.8 16.2A8.3 8.3 0 0 1 4.8 7.8"],
  ["#34a853", "M17.4 18.3A8.3 8.3 0 0 1 4.8 16.2"],
  ["#4285f4", "M12.2 12H20.3A8.3 8.3 0 0 1 17.4 18.3"],
] as const;

export const GoogleLogo = () => (
  <Svg width={18} height={18} viewBox="0 0 24 24" fill="none" aria-hidden>
    {arcs.map(([color, path]) => (
      <Path key={color} d={path} stroke={color} strokeWidth={4.2} />
    ))}
  </Svg>
);
