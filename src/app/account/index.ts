// Enrollment, one's own account, and settings.

export {};
