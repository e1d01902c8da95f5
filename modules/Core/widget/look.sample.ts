/*
 * Shows the look shared by the widgets: general states, messages with badges, and the icons. Each
 * sample maps a table or list to markup fragments and sets them as the content of the stage's node
 * in one go.
 */
import { ICON_NAMES } from 'assets/icons/names';
import type { Sample } from 'orvane/sample';
import { markup, setContent } from 'platform/toolkit/markup';

/**
 * The keys go into data-state and the labels are what one reads; lines appear in the order written
 * here.
 */
const states = {
  unused: 'Neuf',
  good: 'Bon',
  normal: 'Usure normale',
  wear: 'Usure anormale',
  bad: 'Mauvais',
  previous: 'État précédent',
};

/**
 * Each key becomes a class of its paragraph, so renaming one changes the look, not only a label.
 */
const messages = {
  '': 'Les visites de lundi sont prêtes.',
  success: 'Synchronisation réussie.',
  warning: 'Deux compteurs n’ont pas été relevés.',
  error: 'Le serveur ne répond pas. Vos saisies restent sur la tablette.',
};

export default {
  title: 'Couleurs et icônes',
  states: {
    'États généraux': ({ node }) => {
      const lines = Object.entries(states).map(
        ([state, label]) => markup`<p class="ov-row ov-state" data-state="${state}"><b>${label}</b></p>`,
      );
      setContent(node, markup`${lines}`);
    },
    'Messages et faits': ({ node }) => {
      const lines = Object.entries(messages).map(
        ([level, text]) => markup`<p class="ov-message ${level}">${text}</p><br>`,
      );
      const badges = ['', 'accent', 'success', 'warning', 'danger', 'info'].map(
        (level) => markup`<span class="ov-badge ${level}">EDL n° 20418</span> `,
      );
      setContent(node, markup`${lines}${badges}`);
    },
    // The caption is the name itself, and a new entry in ICON_NAMES appears here without any
    // change.
    Icônes: ({ node }) => {
      const icons = ICON_NAMES.map(
        (name) => markup`<figure><span class="ov-icon large" data-icon="${name}"></span>${name}</figure>`,
      );
      setContent(node, markup`<div class="icons">${icons}</div>`);
    },
  },
} satisfies Sample;
