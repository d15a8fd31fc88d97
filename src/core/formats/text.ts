export const capitalize = (text: string) => text.charAt(0).toUpperCase() + text.slice(1);

/** A stored word as people read it: "in_progress" is "In progress". */
export const capitalizeStr = (text: string) => capitalize(text.toLowerCase().replaceAll('_', ' '));

export const formatTitle = (text?: string | null) => (text ? capitalizeStr(text) : '');

/** Every piece of a stored name raised: "port_harcourt" is "Port Harcourt". */
export const getCategoryLabel = (text: string) => text.split('_').filter(Boolean).map(capitalize).join(' ');

export const ellipsizeString = (text: string, limit = 20) =>
  text.length > limit ? `${text.slice(0, 10)}...${text.slice(-10)}` : text;

export const validateSlug = (text: string) => /^[a-z0-9-]*$/.test(text);

/** A town as people write it. Some forms join its words by "_", others by "-". */
export const getCityLabel = (city?: string | null) =>
  (city ?? '')
    .split(/[_\s-]+/)
    .filter(Boolean)
    .map(capitalize)
    .join(' ');
