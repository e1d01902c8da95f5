/** Where the device is now; the browser asks the inspector's consent the first time. */
export function getPosition(): Promise<GeolocationCoordinates> {
  return new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(({ coords }) => resolve(coords), reject);
  });
}
