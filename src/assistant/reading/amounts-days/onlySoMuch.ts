/** "Wamelipa 5,000 tu", "we only paid half of it" */
export const ONLY = /(?<!\p{L})(?:tu|only|pekee|peke \p{L}+|just)(?!\p{L})/iu;
export const HALF = /(?<!\p{L})(?:nusu|half)(?!\p{L})/iu;
