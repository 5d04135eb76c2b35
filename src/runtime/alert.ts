/** Adds a message in plain markup, which screen readers say at once, and removes it in time. */
export function addAlert(place: Element, className: string, text: string, duration: number): void {
  const message = document.createElement('p');
  message.className = className;
  message.setAttribute('role', 'alert');
  message.textContent = text;
  place.append(message);
  setTimeout(() => message.remove(), duration);
}
