/**
 * Runtime permissions and the layer that a phone shell draws over the app while it asks for one.
 * A browser asks by itself and tells nobody, so the web build has neither.
 */

export interface PermissionEvents {
  /** The system's question is being shown. */
  onConfirm: (permissions: readonly string[]) => void;
  /** The user has answered the system's question, one way or the other. */
  onComplete: () => void;
}

export interface Rectangle {
  top: string;
  left: string;
  width: string;
  height: string;
}

export type Layer = Rectangle &
  (
    | { kind: 'fill'; color: string; radius?: number }
    | {
        kind: 'text';
        text: string;
        color: string;
        size: number;
        align: 'left' | 'center';
        bold?: boolean;
      }
  );

export interface Overlay {
  close: () => void;
}

export interface PermissionShell {
  listen: (events: PermissionEvents) => void;
  /** Draws the layers in order over the whole screen; a tap anywhere runs `onTap`. */
  showOverlay: (id: string, layers: readonly Layer[], onTap: () => void) => Overlay;
}

/** The phone shell's permission service, where there is one. */
export const permissionShell: PermissionShell | null = null;
