import { useEffect, useState } from 'react';
import type { Done } from '@/core/answer';
import { mayBeDone } from '@/core/flow/lookFirst';
import { NavigateHelper } from '@/core/navigation/navigate';
import { ask } from '@/kit/overlays/ask';
import { Toast } from '@/kit/overlays/Toast';
import type { Contact } from '@/services/customers/relations';
import { SupplierStoreService } from '@/services/customers/supplierStore';
import { PersonCard } from './PersonCard';
import { PageRows, type TabProps, useNumberedPages } from './pages';

/** The people to speak to at the customer's. */
export function ContactsTab({ storeId, stamp }: TabProps) {
  const pages = useNumberedPages<Contact>((paging, done) =>
    SupplierStoreService.getStoreContact({ storeId, ...paging }, done),
  );
  // biome-ignore lint/correctness/useExhaustiveDependencies: the stamp says when
  useEffect(() => pages.load(), [stamp]);
  const [busy] = useState(() => new Set<number>());

  const mark = (contact: Contact, isDefault: boolean) =>
    pages.edit((rows) => rows.map((one) => (one.Id === contact.Id ? { ...one, IsDefault: Number(isDefault) } : one)));

  const setDefault = (contact: Contact, isDefault: boolean) => {
    if (busy.has(contact.Id)) return;
    busy.add(contact.Id);
    mark(contact, isDefault);
    const { Id: contactId, Name: name = '', PhoneNumber: mobile = '', Title: position, Remark: remark } = contact;
    SupplierStoreService.updateStoreContact(
      { storeId, contactId, name, mobile, position, remark, isDefault },
      mayBeDone((ok, answer) => {
        busy.delete(contactId);
        if (ok) Toast.message('修改成功', 1.5);
        else {
          mark(contact, !isDefault);
          Toast.error(String(answer), 1);
        }
        pages.load();
      }),
    );
  };

  const remove = ({ Id }: Contact) => {
    const press = () => {
      if (busy.has(Id)) return;
      busy.add(Id);
      const done: Done<unknown> = (ok, answer) => {
        busy.delete(Id);
        if (!ok) {
          Toast.error(String(answer), 1);
          return pages.load(pages.page);
        }
        Toast.message('删除成功', 1.5);
        pages.edit((rows) => rows.filter((one) => one.Id !== Id));
      };
      SupplierStoreService.deleteStoreContact(Id, mayBeDone(done));
    };
    const buttons = [{ text: '确定', main: true, press }, { text: '取消' }];
    ask({ title: '删除联系人', text: '是否确认删除此联系人？', buttons });
  };

  const edit = ({ Id: contactId }: Contact) =>
    NavigateHelper.navigate('StoreContactAdd', { storeId, contactId, refresh: () => pages.load() });

  return (
    <PageRows
      pages={pages}
      emptyText="暂无联系人"
      renderRow={(contact) => (
        <PersonCard
          key={contact.Id}
          picture={contact.avatar}
          name={(contact.Name || contact.nick || '') + (contact.PhoneNumber ? `（${contact.PhoneNumber}）` : '')}
          lines={[`职务：${contact.Title || '暂无'}`]}
          isDefault={Number(contact.IsDefault) === 1}
          onEdit={() => edit(contact)}
          onDefault={(isDefault) => setDefault(contact, isDefault)}
          onDelete={() => remove(contact)}
        />
      )}
    />
  );
}
