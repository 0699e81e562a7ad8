export interface UserFormDraft {
  /** The main role. `additional_role_ids` has the others. */
  readonly role_id: string;
  readonly additional_role_ids: readonly string[];
  readonly role_query: string;
  readonly first_name: string;
  readonly middle_name: string;
  readonly last_name: string;
  readonly phone_number: string;
  readonly gender: string;
  readonly email: string;
  /** Only used for new users. */
  readonly password: string;
}

/** An error message for each wrong field. Empty if the form can be sent. */
export type UserFieldErrors = { readonly [Field in keyof UserFormDraft]?: string };

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;
const SHORTEST_PASSWORD = 6;

export function validateUserEditFields(form: UserFormDraft): UserFieldErrors {
  const email = form.email.trim();
  return {
    ...(!form.role_id.trim() && { role_id: 'Role is required.' }),
    ...(!form.first_name.trim() && { first_name: 'First name is required.' }),
    ...(!form.last_name.trim() && { last_name: 'Last name is required.' }),
    ...(!/^\d{10}$/.test(form.phone_number.trim()) && { phone_number: 'Enter 10-digit phone number.' }),
    ...(!/^(fe)?male$/i.test(form.gender.trim()) && { gender: 'Gender must be male or female.' }),
    ...(email !== '' && !EMAIL.test(email) && { email: 'Email format is invalid.' }),
  };
}

export function validateNewUserFields(form: UserFormDraft): UserFieldErrors {
  const { password } = form;
  const isPasswordFit = password.trim() !== '' && password.length >= SHORTEST_PASSWORD;
  return {
    ...validateUserEditFields(form),
    ...(!isPasswordFit && { password: 'Password must be at least 6 characters.' }),
  };
}
