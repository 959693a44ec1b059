import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';
import type { AskedBlock } from '@/components/figures/Block';
import { ApprovalProcess } from '@/components/office/ApprovalProcess';
import { flags } from '@/core/context/flags';
import { BasePage, type PageProps } from '@/frame/BasePage';
import { Button } from '@/kit/Button';
import { FootBar } from '@/kit/bars/FootBar';
import { Card } from '@/kit/Card';
import { pageStyles } from '@/kit/pageStyles';
import { Department, FieldRows, type Values } from './FieldRows';
import type { Form } from './forms';

/** A line of an expense claim. */
export interface Fee extends Values {
  /** Lines move up when one goes: each keeps its fields. */
  id: number;
}

export interface ApplyState {
  values: Values;
  sources: Fee[];
  isExecuting: boolean;
}

/** A form for a request. Requests go nowhere yet: the button only says that the form is on its way. */
export class ApplyForm extends BasePage<ApplyState> {
  private form: Form;
  /** Where the server names them. */
  protected types?: AskedBlock<string[]>;

  constructor(props: PageProps, form: Form) {
    super(props);
    this.form = form;
    this.state = { pageTitle: form.title, values: {}, sources: [{ id: 1 }], isExecuting: false };
  }

  override app_network_changed() {
    if (flags.appNetWorkConnected) this.setState({ isExecuting: false });
  }

  private change = (part: Values) => this.setState({ values: { ...this.state.values, ...part } });

  onSave = () => this.setState({ isExecuting: true });

  /** Stands between the first card and the others. */
  protected renderBetween(): ReactNode {
    return null;
  }

  protected renderDepartment(): ReactNode {
    return (
      <Card>
        <Department title="所在部门" placeholder="选择所在部门" bottomSeparator="none" />
      </Card>
    );
  }

  override _render() {
    const { values, isExecuting } = this.state;
    const [first, ...others] = this.form.cards.map((fields, at) => (
      <Card key={at}>
        <FieldRows fields={fields} values={values} types={this.types} onChange={this.change} />
      </Card>
    ));
    return (
      <>
        <ScrollView
          style={pageStyles.flex1}
          contentContainerStyle={pageStyles.cards}
          keyboardShouldPersistTaps="handled"
        >
          {first}
          {this.renderBetween()}
          {others}
          {this.renderDepartment()}
          <Card title="审批流程">
            <ApprovalProcess type="edit" />
          </Card>
        </ScrollView>
        <FootBar>
          <Button
            type="primary"
            size="lg"
            title={isExecuting ? '提交中...' : '提交'}
            disabled={isExecuting}
            onPress={this.onSave}
          />
        </FootBar>
      </>
    );
  }
}
