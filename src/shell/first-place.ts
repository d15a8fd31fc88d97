// Where a phone begins is answered in incoming-links.ts, when the system says what opened the app.
import './head-start';
