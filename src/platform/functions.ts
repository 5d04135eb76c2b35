import type { Action } from '../../server/dispatch';
import type { Functions } from '../../server/functions';
import type { InParts } from '../../server/inParts';

export type FunctionName = keyof Functions;

/** The actions of a function by their names; a function that is a single action has it under ''. */
type Actions<N extends FunctionName> = Functions[N] extends Action
  ? { '': Functions[N] }
  : Functions[N];
export type ActionName<N extends FunctionName> = keyof Actions<N>;

type Types<T> =
  T extends Action<infer Input, infer Answer> ? { input: Input; answer: Answer } : never;
type TypesOf<N extends FunctionName, A extends ActionName<N>> = Types<Actions<N>[A]>;

/** Data as the app may send them: a field that a form leaves open goes as null. */
type Sent<T> = T extends readonly (infer Item)[]
  ? readonly Sent<Item>[]
  : T extends object
    ? { [K in keyof T]: Sent<T[K]> | (undefined extends T[K] ? null : never) }
    : T;

/** Fields of any call. By the first two the server refuses a call that is meant for another account. */
interface Caller {
  userId?: string;
  user_id?: string;
  adminId?: string;
  csrfToken?: string;
}

/** The data that an action takes, without its name. */
export type InputOf<N extends FunctionName, A extends ActionName<N>> = Caller &
  Sent<TypesOf<N, A>['input']>;

/** The data of a call: the input, and the name of the action if the function has several. */
export type DataOf<N extends FunctionName, A extends ActionName<N>> = InputOf<N, A> &
  (Functions[N] extends Action ? { action?: never } : { action: A });

type FieldOf<T> = T extends unknown ? keyof T : never;
type ValueOf<T, K> = T extends unknown ? (K extends keyof T ? T[K] : never) : never;
/** All fields of several answers. Each may be missing: a call can fail, and the server be older. */
type AnyOf<T> = { [K in FieldOf<T>]?: ValueOf<T, K> };

type Whole<T> = T extends InParts<infer Row> ? Row[] : T;
type Received<T> = [T] extends [readonly unknown[]] ? T : [T] extends [object] ? AnyOf<T> : T;
type FieldsOf<T> = { [K in FieldOf<T>]?: Received<Whole<ValueOf<T, K>>> };

/** The fields that an action answers with. */
export type ResultOf<N extends FunctionName, A extends ActionName<N>> = FieldsOf<
  TypesOf<N, A>['answer']
>;

/** The `data` that an action answers with. */
export type DataFrom<N extends FunctionName, A extends ActionName<N>> = NonNullable<
  ValueOf<ResultOf<N, A>, 'data'>
>;

type RowIn<T> = T extends readonly (infer Row)[] ? Row : never;
/** An entry of the list that an action answers with, as its `data` or as a field of them. */
export type RowOf<N extends FunctionName, A extends ActionName<N>> = RowIn<
  DataFrom<N, A> | ValueOf<DataFrom<N, A>, FieldOf<DataFrom<N, A>>>
>;
