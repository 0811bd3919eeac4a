/** The agreement that `RouteTable.protocolPage` shows. */
export enum ProtocolType {
  User,
  Privacy,
  Cancel,
  Camerist,
}
