/** Complete drawings. Their marker colours are replaced when they are drawn. */
export const lumoIcons = {
  upload_image:
    '<svg width="108" height="108" viewBox="0 0 108 108" preserveAspectRatio="none" fill="none"><circle cx="54" cy="54" r="54" fill="white"/><defs><linearGradient id="hill" x1="62" y1="46" x2="36" y2="78" gradientUnits="userSpaceOnUse"><stop stop-color="#9EF2EA" stop-opacity="0"/><stop offset="1" stop-color="#9EF2EA"/></linearGradient></defs><path d="M31 68l13-14a4 4 0 0 1 6 0l22 24H38a7 7 0 0 1-7-7Z" fill="url(#hill)"/><g stroke="#333333" stroke-width="4" stroke-linecap="round" stroke-linejoin="round"><path d="M38 30h32a7 7 0 0 1 7 7v34a7 7 0 0 1-7 7H38a7 7 0 0 1-7-7V37a7 7 0 0 1 7-7ZM31 68l13-14a4 4 0 0 1 6 0l22 24M59 64l5-5a4 4 0 0 1 5.6 0l7.4 7.6"/><circle cx="63" cy="44" r="4.5"/></g></svg>',
  hot_replica_image_plus:
    '<svg width="40" height="40" viewBox="0 0 40 40" preserveAspectRatio="none" fill="none"><g stroke="#111827" stroke-width="2.6" stroke-linecap="round" stroke-linejoin="round"><path d="M22 7H11a5 5 0 0 0-5 5v17a5 5 0 0 0 5 5h17a5 5 0 0 0 5-5V18M6.5 28l7.4-7.4a3 3 0 0 1 4.2 0L31 33.2M31 4.5v9M26.5 9h9"/><circle cx="23.5" cy="17.5" r="2.2"/></g></svg>',
  home_selected:
    '<svg width="44" height="41.131" viewBox="0 0 44 41.131" preserveAspectRatio="none" fill="none"><path d="M7.33 16.9v16.04a4.12 4.12 0 0 0 4.12 4.12h21.08a4.12 4.12 0 0 0 4.12 -4.12V16.9a4.12 4.12 0 0 0 -1.47 -3.12L24.75 4.98a4.22 4.22 0 0 0 -5.5 0L8.8 13.78A4.12 4.12 0 0 0 7.33 16.9Z" fill="#111111"/><path d="M16.96 28.36h10.08" stroke="white" stroke-width="2.75" stroke-linecap="round" stroke-linejoin="round"/></svg>',
  home_unselected:
    '<svg width="48" height="48" viewBox="0 0 48 48" preserveAspectRatio="none" fill="none"><path d="M8 20v17.5a4.5 4.5 0 0 0 4.5 4.5h23a4.5 4.5 0 0 0 4.5 -4.5V20a4.5 4.5 0 0 0 -1.6 -3.4L27 7a4.6 4.6 0 0 0 -6 0L9.6 16.6A4.5 4.5 0 0 0 8 20ZM18.5 32.5h11" stroke="#666666" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/></svg>',
  inspiration_selected:
    '<svg width="48" height="48" viewBox="0 0 48 48" preserveAspectRatio="none" fill="none"><path d="M24 5a14.5 14.5 0 0 0 -8.5 26.2c1.6 1.2 2.5 2.7 2.5 4.3h12c0 -1.6 0.9 -3.1 2.5 -4.3A14.5 14.5 0 0 0 24 5ZM19.5 39h9a2 2 0 0 1 0 4h-9a2 2 0 0 1 0 -4Z" fill="#111111"/><path d="M19.5 19.5l4.5 4.5l4.5 -4.5M24 24v7" stroke="white" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/></svg>',
  inspiration_unselected:
    '<svg width="40" height="45.5" viewBox="0 0 40 45.5" preserveAspectRatio="none" fill="none"><path d="M20 4.74a13.74 13.74 0 0 0 -8.06 24.84c1.52 1.14 2.37 2.56 2.37 4.08h11.38c0 -1.52 0.85 -2.94 2.37 -4.08A13.74 13.74 0 0 0 20 4.74ZM15.73 18.48l4.27 4.27l4.27 -4.27M20 22.75v6.64" stroke="#666666" stroke-width="2.84" stroke-linecap="round" stroke-linejoin="round"/><path d="M15.73 36.97h8.53a1.9 1.9 0 0 1 0 3.79h-8.53a1.9 1.9 0 0 1 0 -3.79Z" fill="#666666"/></svg>',
  works_selected:
    '<svg width="48" height="48" viewBox="0 0 48 48" preserveAspectRatio="none" fill="none"><path d="M12.5 8h23A6.5 6.5 0 0 1 42 14.5v19a6.5 6.5 0 0 1 -6.5 6.5h-23A6.5 6.5 0 0 1 6 33.5v-19A6.5 6.5 0 0 1 12.5 8Z" fill="#111111"/><path d="M20.5 18v12l10 -6Z" stroke="white" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/></svg>',
  works_unselected:
    '<svg width="44" height="40.3333" viewBox="0 0 44 40.3333" preserveAspectRatio="none" fill="none"><path d="M11.46 5.5h21.08A5.96 5.96 0 0 1 38.5 11.46v17.42a5.96 5.96 0 0 1 -5.96 5.96h-21.08A5.96 5.96 0 0 1 5.5 28.87v-17.42A5.96 5.96 0 0 1 11.46 5.5ZM18.79 14.67v11l9.17 -5.5Z" stroke="#666666" stroke-width="2.75" stroke-linecap="round" stroke-linejoin="round"/></svg>',
  mine_selected:
    '<svg width="48" height="48" viewBox="0 0 48 48" preserveAspectRatio="none" fill="none"><path d="M24 6a9 9 0 1 1 0 18a9 9 0 0 1 0 -18ZM7.5 39.5c0 -6.9 7.4 -10.5 16.5 -10.5s16.5 3.6 16.5 10.5a2.5 2.5 0 0 1 -2.5 2.5h-28a2.5 2.5 0 0 1 -2.5 -2.5Z" fill="#111111"/></svg>',
  mine_unselected:
    '<svg width="48" height="48" viewBox="0 0 48 48" preserveAspectRatio="none" fill="none"><path d="M24 6a9 9 0 1 1 0 18a9 9 0 0 1 0 -18ZM7.5 39.5c0 -6.9 7.4 -10.5 16.5 -10.5s16.5 3.6 16.5 10.5a2.5 2.5 0 0 1 -2.5 2.5h-28a2.5 2.5 0 0 1 -2.5 -2.5Z" stroke="#666666" stroke-width="3" stroke-linecap="round" stroke-linejoin="round"/></svg>',
} as const;
