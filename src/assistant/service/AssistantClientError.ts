import { AppError } from '@/ui';

/** A failed call to the assistant, in words for the user. */
export class AssistantClientError extends AppError {
  constructor(
    message: string,
    code = 'AI_UNKNOWN',
    /** When a usage limit ends, as the service says it. */
    readonly resetAt: string | null = null,
  ) {
    super(message, code);
    this.name = 'AssistantClientError';
  }
}
