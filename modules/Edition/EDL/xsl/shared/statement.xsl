<xsl:stylesheet version="1.0" xmlns:xsl="http://www.w3.org/1999/XSL/Transform" xmlns="http://www.w3.org/1999/xhtml">
  <xsl:variable name="is-statement-final" select="/edition/isFinalStatementEnabled = 'true'"/>

  <xsl:template name="statement-heading">
    <xsl:text>Décompte de sortie</xsl:text>
    <xsl:if test="not($is-statement-final)"> provisoire</xsl:if>
  </xsl:template>

  <xsl:template name="charges">
    <xsl:param name="lines"/>
    <xsl:param name="totals"/>
    <table class="statement">
      <thead>
        <tr class="top">
          <th rowspan="2">Libellé</th>
          <th colspan="2">Période</th>
          <th rowspan="2" class="n7">Montant à répartir</th>
          <th rowspan="2" class="n7">Base totale</th>
          <th rowspan="2" class="n7">Base module</th>
          <th rowspan="2" class="w10">Montant</th>
        </tr>
        <tr><th class="w10">Début</th><th class="w10">Fin</th></tr>
      </thead>
      <tbody>
        <xsl:apply-templates select="$lines" mode="charge"/>
        <xsl:call-template name="statement-totals">
          <xsl:with-param name="totals" select="$totals"/>
          <xsl:with-param name="label" select="'Total 1'"/>
          <xsl:with-param name="span" select="6"/>
        </xsl:call-template>
      </tbody>
    </table>
  </xsl:template>

  <xsl:template match="*[type = 'S']" mode="charge">
    <tr class="separator"><td><xsl:apply-templates select="label"/></td><td/><td/><td/><td/><td/><td/></tr>
  </xsl:template>

  <xsl:template match="*" mode="charge">
    <tr>
      <xsl:call-template name="label-and-period"/>
      <td class="number"><xsl:apply-templates select="totalAmount" mode="figure"/></td>
      <td class="number"><xsl:apply-templates select="totalKey" mode="figure"/></td>
      <td class="number"><xsl:apply-templates select="estateKey" mode="figure"/></td>
      <td class="number"><xsl:apply-templates select="tenantAmount" mode="amount"/></td>
    </tr>
  </xsl:template>

  <xsl:template name="fluids">
    <xsl:param name="lines"/>
    <xsl:param name="totals"/>
    <div class="part">
      <div class="hold"/>
      <h3>Détail des fluides</h3>
      <table class="statement">
        <thead>
          <tr class="top">
            <th rowspan="2">Libellé</th>
            <th colspan="2">Période</th>
            <th colspan="3">Index</th>
            <th rowspan="2" class="n7">P.U.</th>
            <th rowspan="2" class="w10">Montant</th>
          </tr>
          <tr>
            <th class="w10">Début</th>
            <th class="w10">Fin</th>
            <th class="n8">Début</th>
            <th class="n8">Fin</th>
            <th class="n8">Conso</th>
          </tr>
        </thead>
        <tbody>
          <xsl:for-each select="$lines">
            <tr>
              <xsl:call-template name="label-and-period"/>
              <td class="number"><xsl:apply-templates select="startIndex" mode="figure"/></td>
              <td class="number"><xsl:apply-templates select="endIndex" mode="figure"/></td>
              <td class="number"><xsl:apply-templates select="consumption" mode="figure"/></td>
              <td class="number"><xsl:apply-templates select="unitPrice" mode="amount"/></td>
              <td class="number"><xsl:apply-templates select="tenantAmount" mode="amount"/></td>
            </tr>
          </xsl:for-each>
          <xsl:call-template name="statement-totals">
            <xsl:with-param name="totals" select="$totals"/>
            <xsl:with-param name="label" select="'Total 2'"/>
            <xsl:with-param name="span" select="7"/>
          </xsl:call-template>
        </tbody>
      </table>
    </div>
  </xsl:template>

  <xsl:template name="account">
    <xsl:param name="lines"/>
    <xsl:param name="totals"/>
    <div class="part">
      <div class="hold"/>
      <h3>Compte client</h3>
      <table class="statement">
        <thead>
          <tr class="top"><th>Libellé</th><th class="w10">Montant</th></tr>
        </thead>
        <tbody>
          <xsl:for-each select="$lines">
            <tr>
              <td><xsl:apply-templates select="label"/></td>
              <td class="number"><xsl:apply-templates select="tenantAmount" mode="amount"/></td>
            </tr>
          </xsl:for-each>
          <xsl:apply-templates select="$totals/total" mode="total-row">
            <xsl:with-param name="label" select="'Total 3'"/>
          </xsl:apply-templates>
        </tbody>
      </table>
    </div>
  </xsl:template>

  <!-- Of the element that holds the three totals. Without a balance, there is no row for it. -->
  <xsl:template name="synthesis">
    <xsl:param name="balance" select="/.."/>
    <div class="part">
      <div class="hold"/>
      <h3>Synthèse</h3>
      <table class="statement headless">
        <tbody>
          <xsl:apply-templates select="totalvisitFinalStatements/total" mode="total-row">
            <xsl:with-param name="label" select="'Total 1'"/>
          </xsl:apply-templates>
          <xsl:apply-templates select="totalvisitMeterStatements/total" mode="total-row">
            <xsl:with-param name="label" select="'Total 2'"/>
          </xsl:apply-templates>
          <xsl:apply-templates select="totalvisitTenantStatements/total" mode="total-row">
            <xsl:with-param name="label" select="'Total 3'"/>
          </xsl:apply-templates>
          <xsl:apply-templates select="$balance" mode="total-row">
            <xsl:with-param name="label" select="'Total global'"/>
          </xsl:apply-templates>
        </tbody>
      </table>
    </div>
  </xsl:template>

  <!-- Who owes whom. A provisional statement informs; a final one is acknowledged, in words too. -->
  <xsl:template name="balance">
    <xsl:param name="total"/>
    <xsl:param name="words"/>
    <xsl:variable name="is-refund" select="round($total * 100) &lt; 0"/>
    <xsl:variable name="amount">
      <xsl:call-template name="number">
        <xsl:with-param name="value" select="$total * (1 - 2 * $is-refund)"/>
      </xsl:call-template>
      <xsl:text>&#160;€</xsl:text>
    </xsl:variable>
    <p class="debt">
      <xsl:choose>
        <xsl:when test="$is-refund">Nous vous devons </xsl:when>
        <xsl:when test="$is-statement-final">Je soussigné(e) devoir la somme de </xsl:when>
        <xsl:otherwise>Vous nous devez </xsl:otherwise>
      </xsl:choose>
      <xsl:choose>
        <xsl:when test="$is-statement-final">
          <xsl:value-of select="$amount"/>
          <xsl:if test="string($words)"> (<xsl:apply-templates select="$words"/>)</xsl:if>
          <xsl:text> au titre du décompte de sortie.</xsl:text>
        </xsl:when>
        <xsl:otherwise><b><xsl:value-of select="$amount"/></b></xsl:otherwise>
      </xsl:choose>
    </p>
  </xsl:template>

  <xsl:template name="label-and-period">
    <td><xsl:apply-templates select="label"/></td>
    <td><xsl:apply-templates select="startDate" mode="date"/></td>
    <td><xsl:apply-templates select="endDate" mode="date"/></td>
  </xsl:template>

  <xsl:template name="statement-totals">
    <xsl:param name="totals"/>
    <xsl:param name="label"/>
    <xsl:param name="span"/>
    <xsl:apply-templates select="$totals/spendingTotal" mode="total-row">
      <xsl:with-param name="label" select="'Total dépenses'"/>
      <xsl:with-param name="span" select="$span"/>
    </xsl:apply-templates>
    <xsl:apply-templates select="$totals/provisionTotal" mode="total-row">
      <xsl:with-param name="label" select="'Total provisions'"/>
      <xsl:with-param name="span" select="$span"/>
    </xsl:apply-templates>
    <xsl:apply-templates select="$totals/total" mode="total-row">
      <xsl:with-param name="label" select="$label"/>
      <xsl:with-param name="span" select="$span"/>
    </xsl:apply-templates>
  </xsl:template>

  <xsl:template match="*" mode="total-row">
    <xsl:param name="label"/>
    <xsl:param name="span" select="1"/>
    <tr class="total">
      <th colspan="{$span}"><xsl:value-of select="$label"/></th>
      <td class="number w10"><xsl:apply-templates select="." mode="amount"/></td>
    </tr>
  </xsl:template>
</xsl:stylesheet>
