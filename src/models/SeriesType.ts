/** What the editor of a series is opened for. */
export enum SeriesType {
  Publish,
  Copy,
  Edit,
}
