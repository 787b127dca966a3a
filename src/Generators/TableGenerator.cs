using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace FernWick.Generators;

/// <summary>
/// Completes the configuration tables. A class with [Table] declares the fields of its rows, nothing else; keys,
/// column numbers, loading and lookups are written here. A class with [TableRegistry] gets a getter for each table.
/// </summary>
[Generator]
public sealed class TableGenerator : IIncrementalGenerator
{
    const string Table = "FernWick.Game.TableAttribute";
    const string Registry = "FernWick.Game.TableRegistryAttribute";

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        Complete(context, Table, TableSource.Write);
        Complete(context, Registry, RegistrySource.Write);
    }

    static void Complete(IncrementalGeneratorInitializationContext context, string attribute, Func<INamedTypeSymbol, string> write)
    {
        var sources = context.SyntaxProvider.ForAttributeWithMetadataName(attribute,
            static (node, _) => node is ClassDeclarationSyntax,
            (found, _) => (found.TargetSymbol.Name, Source: write((INamedTypeSymbol)found.TargetSymbol)));
        context.RegisterSourceOutput(sources, static (output, file) => output.AddSource($"{file.Name}.g.cs", file.Source));
    }

    /// <summary>Name of the file that the [Table] of this type gives, null for other types.</summary>
    internal static string? FileOf(ITypeSymbol type) =>
        type.GetAttributes().FirstOrDefault(a => a.AttributeClass?.ToDisplayString() == Table)?.ConstructorArguments[0].Value as string;

    internal static INamedTypeSymbol RowOf(ITypeSymbol table) => table.GetTypeMembers("Entry").Single();

    internal static IEnumerable<IFieldSymbol> FieldsOf(ITypeSymbol type) =>
        type.GetMembers().OfType<IFieldSymbol>().Where(f => !f.IsStatic && !f.IsImplicitlyDeclared);

    internal static ITypeSymbol KeyOf(ITypeSymbol table) => FieldsOf(RowOf(table)).First().Type;
}
