/** The signed-in user, in the one shape that every screen reads. */
export interface SessionUser {
  readonly id: string;
  readonly name: string;
  readonly first_name?: string;
  readonly middle_name?: string;
  readonly last_name?: string;
  readonly gender?: string;
  readonly email: string;
  readonly phone_number: string;
  readonly role_id?: string;
  readonly role_name: string;
  readonly role: string;
  readonly role_names: readonly string[];
}
