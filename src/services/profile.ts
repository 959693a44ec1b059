/** What a store's account still lacks, and the token with which the profile page completes it. */
export interface ProfileMessage {
  message: string;
  /** The store must complete its profile before it may log in. */
  incomplete: boolean;
  profileToken: string;
}

export const Profile = {
  /** Whether a store in this state (0, 1 or 2) has still to complete its profile. */
  checkProfileStatus: (status: unknown): boolean =>
    status !== undefined && status !== null && [0, 1, 2].includes(Number(status)),

  /** Reads a login's refusal, which may come as "message|profile status|profile token". */
  readProfileMessage(text: string): ProfileMessage {
    const [message = '', status, profileToken = ''] = text.replace(/"/g, '').split('|');
    return { message, incomplete: Profile.checkProfileStatus(status), profileToken };
  },
};
