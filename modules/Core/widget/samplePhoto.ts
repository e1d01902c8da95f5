/** The corner of a living room, with damp below the window. */
const wall = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 480">
  <defs>
    <linearGradient id="light"><stop stop-color="#ded6c5"/><stop offset="1" stop-color="#f1ecdf"/></linearGradient>
    <radialGradient id="damp"><stop stop-color="#8d6f3e" stop-opacity=".5"/><stop offset=".8" stop-color="#a98a55"
      stop-opacity=".35"/><stop offset="1" stop-color="#a98a55" stop-opacity="0"/></radialGradient>
  </defs>
  <path fill="url(#light)" d="M0 0h640v380H0z"/><path fill="#c9bfab" d="M0 0h130v352L0 430z"/>
  <path fill="#b98a58" d="M130 362h510v118H0v-42z"/>
  <path stroke="#8f673d" stroke-width="2" d="M200 362L90 480M300 362l-50 118M400 362l10 118M500 362l70 118M600 362l90 90"/>
  <path fill="#f9f6ee" d="M130 344h510v20H130zM0 420l130-76v20L0 442zM270 40h230v190H270z"/>
  <path fill="#bcd8e6" d="M284 54h94v162h-94zM392 54h94v162h-94z"/><path fill="#e8f2f5" d="M284 150l94-60v126h-94z"/>
  <ellipse cx="400" cy="285" rx="120" ry="56" fill="url(#damp)"/><ellipse cx="330" cy="300" rx="70" ry="38" fill="url(#damp)"/>
</svg>`;

/** The content of a file row, for the page of samples. */
export default { type: 'image/svg+xml', donnees: btoa(wall) };
