export { ZolviChatScreen, type ZolviChatScreenProps } from './chat/ZolviChatScreen';
export { AskAiMemoryPage } from './memory/AskAiMemoryPage';
export { emptyReview, reconcileReview } from './reviewState/reviewState';
