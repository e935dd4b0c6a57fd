import type { Id } from '@/api/common/types';
import { createToolIssue, getToolIssues, type ToolIssueBody } from '@/api/tools/toolIssues';
import { detailFromError } from '@/core/server/errors';
import { gotNoReply, replyStatus } from '@/core/server/transport';

const UNSURE = 'Не удалось выдать — проверьте список выдач, возможно, запись создана';

/**
 * Issues a tool and gives the text that says so. The server texts the recipient before it answers, so the reply may
 * get lost after the issue is made: without a definite answer the list of issues decides.
 */
export async function issueTool(org: Id, toolId: Id, body: ToolIssueBody): Promise<string> {
  try {
    await createToolIssue(org, toolId, body);
    return body.send_sms ? 'Выдано, SMS со ссылкой отправлена' : 'Инструмент выдан';
  } catch (failure) {
    if (!gotNoReply(failure) && replyStatus(failure) < 500) throw failure;
    const issues = await getToolIssues(org).catch(() => []);
    const isMade = issues.some(
      ({ tool_id, recipient_id, status }) =>
        tool_id === toolId && recipient_id === body.recipient_id && status === 'waiting',
    );
    if (!isMade) throw failure;
    return 'Инструмент выдан (ответ пришёл с задержкой)';
  }
}

/** The text tells the user to check by itself, so a lost reply needs no second such warning. */
export const issueFailureText = (failure: unknown) => (gotNoReply(failure) ? UNSURE : detailFromError(failure, UNSURE));
