using Quillfern.Engine;

namespace Quillfern.GameBase.Ui;

/// <summary>Arguments for a popup that may become pointless, even while it is still waiting to appear.</summary>
public abstract record FleetingArguments
{
    private readonly long m_RaisedBefore;

    /// <summary>
    /// An event after which the popup makes no sense any more. The popup then closes without an answer, or doesn't appear at all. Null for
    /// none.
    /// </summary>
    public Event? ClosesWith { get; init => (field, m_RaisedBefore) = (value, value?.TimesRaised ?? 0); }

    /// <summary>
    /// Whether the popup needn't appear any more. By default, that is so if <see cref="ClosesWith"/> has been raised since these arguments
    /// were created.
    /// </summary>
    protected internal virtual bool IsPointless => ClosesWith is { } end && end.TimesRaised != m_RaisedBefore;
}
