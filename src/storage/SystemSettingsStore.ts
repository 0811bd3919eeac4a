/** The switches of the notification settings. */
export class NotificationSettings {}
