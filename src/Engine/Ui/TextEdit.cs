using System.Globalization;

namespace Quillfern.Engine.Ui;

/// <summary>A text with a caret and a selection. The caret is never inside a letter that consists of several characters.</summary>
internal sealed class TextEdit
{
    private int m_Anchor;

    public string Text { get; private set; } = "";
    public int Caret { get; private set; }
    public (int From, int To) Selection => (Math.Min(Caret, m_Anchor), Math.Max(Caret, m_Anchor));
    public string Selected => Text[Selection.From..Selection.To];

    /// <summary>Replaces the whole text. The caret keeps its distance from the end.</summary>
    public void Replace(string text)
    {
        var fromEnd = Text.Length - Caret;
        Text = text;
        MoveTo(Math.Clamp(text.Length - fromEnd, 0, text.Length), false);
    }

    public void Insert(string text)
    {
        var (from, to) = Selection;
        Text = string.Concat(Text.AsSpan(0, from), text, Text.AsSpan(to));
        MoveTo(from + text.Length, false);
    }

    /// <summary>Deletes the selection or, if there is none, the text between the caret and another position.</summary>
    public void Delete(int upTo)
    {
        if (Caret == m_Anchor) m_Anchor = upTo;
        Insert("");
    }

    public void MoveTo(int place, bool selects)
    {
        Caret = StartOfLetter(Math.Clamp(place, 0, Text.Length));
        if (!selects) m_Anchor = Caret;
    }

    /// <summary>Moves the caret by a letter or a word. If there is a selection, a step by a letter only goes to its end on that side.</summary>
    public void Step(bool isBack, bool byWord, bool selects)
    {
        var (from, to) = Selection;
        if (from < to && !byWord && !selects) MoveTo(isBack ? from : to, selects: false);
        else MoveTo(isBack ? Previous(byWord) : Next(byWord), selects);
    }

    /// <summary>Takes over the caret and the selection of another text.</summary>
    public void CopySelection(TextEdit from)
    {
        MoveTo(from.m_Anchor, false);
        MoveTo(from.Caret, true);
    }

    public void SelectAll() => (m_Anchor, Caret) = (0, Text.Length);

    /// <summary>Selects the word at the caret.</summary>
    public void SelectWord()
    {
        var (from, to) = (Caret, Caret);
        while (from > 0 && Text[from - 1] != ' ') from--;
        while (to < Text.Length && Text[to] != ' ') to++;
        (m_Anchor, Caret) = (from, to);
    }

    public int Next(bool byWord)
    {
        var at = Caret;
        if (at == Text.Length) return at;
        if (!byWord) return at + StringInfo.GetNextTextElementLength(Text, at);
        while (at < Text.Length && Text[at] == ' ') at++;
        while (at < Text.Length && Text[at] != ' ') at++;
        return at;
    }

    public int Previous(bool byWord)
    {
        var at = Caret;
        if (!byWord) return StartOfLetter(Math.Max(at - 1, 0));
        while (at > 0 && Text[at - 1] == ' ') at--;
        while (at > 0 && Text[at - 1] != ' ') at--;
        return at;
    }

    private int StartOfLetter(int place)
    {
        var (start, end) = (0, 0);
        while (end <= place && end < Text.Length) (start, end) = (end, end + StringInfo.GetNextTextElementLength(Text, end));
        return end <= place ? end : start;
    }
}
