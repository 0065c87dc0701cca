/** The calendar day of the device's own clock, such as "2026-03-07". */
export function localDateText(date: Date) {
  const month = String(date.getMonth() + 1).padStart(2, "0");
  return `${date.getFullYear()}-${month}-${String(date.getDate()).padStart(2, "0")}`;
}
