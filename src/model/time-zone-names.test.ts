/*
 * Searches a fixed list of three former names plus a value in use, so the outcome does not depend
 * on the device's own list.
 */
import { findTimeZones } from "./time-zone-names";

test.each([
  ["kolkata", ["Asia/Kolkata"]],
  ["Calcutta", ["Asia/Calcutta"]],
  ["kyiv", ["Europe/Kyiv"]],
  ["ho chi minh", ["Asia/Ho_Chi_Minh"]],
  ["utc", ["UTC"]],
  ["base", ["Moon/Base"]],
])("a search for %s finds the zone by its former and its present name", (search, found) => {
  expect(findTimeZones("Moon/Base", search, ["Asia/Calcutta", "Asia/Saigon", "Europe/Kiev"])).toEqual(found);
});
