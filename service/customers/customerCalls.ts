import { z } from 'zod';
import {
  customerContactedSchema,
  customerCreateSchema,
  customerDetailSchema,
  customerListSchema,
  customerSchema,
  customerStageSchema,
  customerUpdateSchema,
  followUpCreateSchema,
  followUpSchema,
} from '@/data/schemas';
import { type Call, defineCall } from '../calls/call';
import { ServiceError } from '../calls/serviceError';
import { countActivity } from './activities';
import {
  addFollowUp,
  createCustomer,
  deleteCustomer,
  markContacted,
  readCustomer,
  readCustomerDetail,
  readFollowUp,
  updateCustomer,
} from './customerBook';
import { customerPhotoCalls } from './customerPhotos';
import { listCustomers } from './listCustomers';
import { madeOnce } from './once';

const PATH = '/api/v1/customers';

export const customerCalls: Call[] = [
  defineCall({
    method: 'GET',
    path: PATH,
    access: 'user',
    reply: customerListSchema,
    answer: (context) => {
      const stage = customerStageSchema.nullable().safeParse(context.query.get('stage'));
      if (!stage.success) throw new ServiceError(400, 'INVALID_INPUT');
      const words = context.query.get('q')?.trim() ?? '';
      return { customers: listCustomers(context, stage.data, words) };
    },
  }),
  defineCall({
    method: 'POST',
    path: PATH,
    access: 'user',
    reply: customerSchema,
    answer: (context) => {
      const id = madeOnce(context, () => createCustomer(context, context.body(customerCreateSchema)).id);
      return readCustomer(context, id);
    },
  }),
  defineCall({
    method: 'GET',
    path: `${PATH}/:id`,
    access: 'user',
    reply: customerDetailSchema,
    answer: (context) => readCustomerDetail(context, context.param('id')),
  }),
  defineCall({
    method: 'PATCH',
    path: `${PATH}/:id`,
    access: 'user',
    reply: customerSchema,
    answer: (context) => updateCustomer(context, context.param('id'), context.body(customerUpdateSchema)),
  }),
  defineCall({
    method: 'DELETE',
    path: `${PATH}/:id`,
    access: 'user',
    reply: z.void(),
    answer: (context) => deleteCustomer(context, context.param('id')),
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/:id/follow-ups`,
    access: 'user',
    reply: followUpSchema,
    answer: (context) => {
      const customerId = context.param('id');
      const id = madeOnce(
        context,
        () => addFollowUp(context, customerId, context.body(followUpCreateSchema)).id,
      );
      return readFollowUp(context, customerId, id);
    },
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/:id/contacted`,
    access: 'user',
    reply: z.void(),
    answer: (context) => {
      const customerId = context.param('id');
      const { at } = context.body(customerContactedSchema.default({}));
      madeOnce(context, () => {
        markContacted(context, customerId, at);
        return customerId;
      });
    },
  }),
  defineCall({
    method: 'POST',
    path: `${PATH}/:id/cform-copied`,
    access: 'user',
    reply: z.void(),
    answer: (context) => {
      readCustomer(context, context.param('id'));
      countActivity(context, 'cform');
    },
  }),
  ...customerPhotoCalls,
];
